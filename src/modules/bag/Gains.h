#pragma once

#include "modules/master/Bag.h"

namespace Bag {

// Uses the automatic items that a lost connection has left in the bag.
void useLeftovers();

// Shows messages about items that came while the connection was lost: windows and drops on the map would be late.
void reportMissed(const Event::BagRefresh& missed);

// Offers new costumes from gifts for use, and returns the other units.
std::vector<BagUnit> siftGiftFashionItem(std::vector<BagUnit> units);

}
