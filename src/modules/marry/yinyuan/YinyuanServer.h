#pragma once

#include "server/Game.h"

namespace server {

int ringLevelOf(Player&);  // 0: the player has no ring
void giveRing(Player&);    // does nothing if the player has a ring
void endBond(Player&);     // at a divorce; the ring stays

}
