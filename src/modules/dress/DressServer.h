#pragma once

#include "server/Game.h"

namespace server {

bool ownsDress(Player&, int dressId);
// Gives a costume for some days; 0: for ever. The days are added to those that are left. The client presents a new
// costume and puts it on.
void giveDress(Player&, int dressId, int days = 0);
void giveDressQuietly(Player&, int dressId, int days = 0);  // the client only adds it to the list
void wearDress(Player&, int dressId);                       // doesn't check that the player owns it
Attributes attributesOfWardrobe(Player&);

}
