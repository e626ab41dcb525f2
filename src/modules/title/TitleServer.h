#pragma once
// The titles of the stand-in's players.

#include "server/Game.h"

namespace server {

bool ownsTitle(Player&, int titleId);
void giveTitle(Player&, int titleId);  // for as long as its row says, or longer; he wears it at once
void takeTitle(Player&, int titleId);
Attributes attributesOfTitles(Player&);

}
