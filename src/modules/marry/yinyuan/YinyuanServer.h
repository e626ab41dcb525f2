#pragma once
// The rings and bonds of players on the stand-in.

#include "server/Game.h"

namespace server {

int ringLevelOf(Player&);  // 0: he has none
void giveRing(Player&);    // if he has none
void endBond(Player&);

}
