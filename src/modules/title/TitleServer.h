#pragma once
// The titles of the stand-in's players.

#include "server/Game.h"

namespace server {

bool ownsTitle(Player&, int titleId);
// Lasts for as long as its row says. If he has it already, it lasts longer. He wears it at once.
void giveTitle(Player&, int titleId);
void takeTitle(Player&, int titleId);
Attributes attributesOfTitles(Player&);

}
