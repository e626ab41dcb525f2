#pragma once
// The rings and bonds of the stand-in's players.

#include "server/Game.h"

namespace server {

int ringLevelOf(Player&);  // 0: he has none
void giveRing(Player&);    // unless he has one
void endBond(Player&);

}
