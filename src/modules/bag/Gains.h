#pragma once

#include "modules/master/Bag.h"

namespace Bag {

// Shows messages about items that came while the connection was lost: award windows would come too late.
void reportMissed(const Event::BagRefresh& missed);

// Offers new costumes from gifts for use, and returns the other units.
std::vector<BagUnit> siftGiftFashionItem(std::vector<BagUnit> units);

}
