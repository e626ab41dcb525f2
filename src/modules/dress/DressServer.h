#pragma once
// The wardrobes of the stand-in's players.

#include "server/Game.h"

namespace server {

bool ownsDress(Player&, int dressId);
// For some days, or with 0 for good. Further days prolong it. The client presents a new costume and puts it on;
// `quietly`: it only adds it to the list.
void giveDress(Player&, int dressId, int days = 0, bool quietly = false);
void wearDress(Player&, int dressId);  // doesn't check that he owns it
Attributes attributesOfWardrobe(Player&);

}
