#include "modules/bag/BagServer.h"
#include "modules/chat/MailServer.h"
#include "modules/item/NeededServer.h"

namespace server {

struct LackingLooks : std::map<DressTipRow::Kind, Item::Lacking (*)(Player&, const DressTipRow&)> {};
struct LackingOthers : std::vector<Item::Lacking (*)(Player&, int)> {};

void onNeed(Game& game, DressTipRow::Kind kind, Item::Lacking (*lacking)(Player&, const DressTipRow&)) {
    bool isNew = game.unsaved<LackingLooks>().emplace(kind, lacking).second;
    require(isNew, "two features know of one kind of looks");
}

void onNeed(Game& game, Item::Lacking (*lacking)(Player&, int)) { game.unsaved<LackingOthers>().push_back(lacking); }

std::optional<std::int64_t> stillNeeded(Player& player, int itemTId) {
    auto owned = [&player](int same) { return countItem(player, same) + countMailed(player, same); };
    for (auto* lackingOther : player.game.unsaved<LackingOthers>()) {
        if (Item::Lacking needed = lackingOther(player, itemTId))
            return std::max<std::int64_t>(0, *needed - owned(itemTId));
    }
    auto lacking = [&player](const DressTipRow& look) {
        const LackingLooks& known = player.game.unsaved<LackingLooks>();
        auto found = known.find(look.type);
        return found == known.end() ? Item::Lacking() : found->second(player, look);
    };
    return Item::stillNeeded(itemTId, lacking, owned);
}

}
