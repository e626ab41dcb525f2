/*
 * Answers for the server how many more of an item a player needs. onNeed puts the counting
 * functions into the game's PlayersNeeds, and stillNeeded takes into account only those registered
 * before it is called.
 */
#include "modules/bag/BagServer.h"
#include "modules/chat/MailServer.h"
#include "modules/item/NeededServer.h"
#include "modules/item/Needs.h"

namespace server {

// A type of its own, by which game.unsaved finds the registered functions.
struct PlayersNeeds : Item::Needs<Player&> {};

void onNeed(Game& game, DressTipRow::Kind kind, Item::NeededCount (*countNeeded)(Player&, const DressTipRow&)) {
    game.unsaved<PlayersNeeds>().add(kind, countNeeded);
}

void onNeed(Game& game, Item::NeededCount (*countNeeded)(Player&, int)) {
    game.unsaved<PlayersNeeds>().add(countNeeded);
}

std::optional<std::int64_t> stillNeeded(Player& player, int itemTId) {
    // Capturing the player by reference is enough, because countOwn is used only during this call.
    auto countOwn = [&player](int same) { return countItem(player, same) + countMailed(player, same); };
    return player.game.unsaved<PlayersNeeds>().stillNeeded(player, itemTId, countOwn);
}

}
