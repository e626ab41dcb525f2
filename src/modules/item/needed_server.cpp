#include "modules/bag/BagServer.h"
#include "modules/chat/MailServer.h"
#include "modules/item/NeededServer.h"
#include "modules/item/Needs.h"

namespace server {

struct PlayersNeeds : Item::Needs<Player&> {};

void onNeed(Game& game, DressTipRow::Kind kind, Item::Lacking (*lacking)(Player&, const DressTipRow&)) {
    game.unsaved<PlayersNeeds>().add(kind, lacking);
}

void onNeed(Game& game, Item::Lacking (*lacking)(Player&, int)) { game.unsaved<PlayersNeeds>().add(lacking); }

std::optional<std::int64_t> stillNeeded(Player& player, int itemTId) {
    auto countOwn = [&player](int same) { return countItem(player, same) + countMailed(player, same); };
    return player.game.unsaved<PlayersNeeds>().stillNeeded(player, itemTId, countOwn);
}

}
