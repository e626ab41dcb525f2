#pragma once

#include "modules/master/Bag.h"

namespace Bag {

// Uses automatic items that came while the connection was lost, or whose request was lost.
void useLeftovers();

// Shows messages about items that came while the connection was lost. Pictures, as of monsters' drops, would come too
// late.
void reportMissed(const Event::BagRefresh& missed);

// Offers new costumes from gifts for use, and returns the other units.
std::vector<BagUnit> siftGiftFashionItem(std::vector<BagUnit> units);

}
