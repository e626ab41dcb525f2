#pragma once
// The server's side of Needed.h. Items in the player's mails count as his own.

#include "modules/item/Needed.h"
#include "server/Game.h"

namespace server {

std::optional<std::int64_t> stillNeeded(Player&, int itemTId);  // nullopt: no limit

// Registers how many of an item a title, costume ... needs:  onNeed(game, DressTipRow::title, neededTitle);
void onNeed(Game&, DressTipRow::Kind kind, Item::NeededCount (*countNeeded)(Player&, const DressTipRow& look));
void onNeed(Game&, Item::NeededCount (*countNeeded)(Player&, int itemTId));  // for items without a look

}
