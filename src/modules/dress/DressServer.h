#pragma once
// The wardrobes of the stand-in's players.

#include "server/Game.h"

namespace server {

bool ownsDress(Player&, int dressId);
// For so many days, or with 0 for good; one that he has lasts longer. His client celebrates a new one, and puts it on.
// `quietly`: it only learns that he has it.
void giveDress(Player&, int dressId, int days = 0, bool quietly = false);
void wearDress(Player&, int dressId);  // whichever: it is for the caller to know that he has it
Attributes attributesOfWardrobe(Player&);

}
