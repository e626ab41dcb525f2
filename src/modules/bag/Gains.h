#pragma once

#include "modules/master/Bag.h"

namespace Bag {

// Uses items that would have been used automatically if the connection hadn't been lost.
void useLeftovers();

// Shows messages about items that came while the connection was lost. The usual windows and drops would be late.
void reportMissed(const Event::BagRefresh& missed);

// Offers new costumes from gifts for use, and returns the other units.
std::vector<BagUnit> siftGiftFashionItem(std::vector<BagUnit> units);

}
