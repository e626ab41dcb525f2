#include "modules/bag/BagServer.h"
#include "modules/chat/MailServer.h"
#include "modules/item/NeededServer.h"

namespace server {

struct LackingLooks : std::map<DressTipRow::Kind, Item::Lacking (*)(Player&, const DressTipRow&)> {};

void onNeed(Game& game, DressTipRow::Kind kind, Item::Lacking (*lacking)(Player&, const DressTipRow&)) {
    bool isNew = game.unsaved<LackingLooks>().emplace(kind, lacking).second;
    require(isNew, "two features know of one kind of looks");
}

std::optional<std::int64_t> stillNeeded(Player& player, int itemTId) {
    auto lacking = [&player](const DressTipRow& look) {
        const LackingLooks& known = player.game.unsaved<LackingLooks>();
        auto found = known.find(look.type);
        return found == known.end() ? Item::Lacking() : found->second(player, look);
    };
    auto owned = [&player](int same) { return countItem(player, same) + countMailed(player, same); };
    return Item::stillNeeded(itemTId, lacking, owned);
}

}
