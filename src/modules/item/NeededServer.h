#pragma once
// What a player needs no more, by the rule of Needed.h: nothing that costs him something may bring it. What waits in his
// mails counts as his.

#include "modules/item/Needed.h"
#include "server/Game.h"

namespace server {

std::optional<std::int64_t> stillNeeded(Player&, int itemTId);  // nothing: as many as he likes

// Each feature tells of its own looks:  onNeed(game, DressTipRow::title, lackingTitle);
void onNeed(Game&, DressTipRow::Kind kind, Item::Lacking (*lacking)(Player&, const DressTipRow& look));
void onNeed(Game&, Item::Lacking (*lacking)(Player&, int itemTId));  // of other things

}
