#pragma once

#include "modules/master/Bag.h"

namespace Bag {

// Uses items that should be used automatically. At login there may be some that came while the connection was lost, or
// whose request was lost.
void useLeftovers();

// Reports items that came while the connection was lost, because the player may have requested them. Shows only
// messages: a picture of monsters' drops would come too late.
void reportMissed(const Event::BagRefresh& missed);

// Offers new costumes from gifts for use, and returns the other units.
std::vector<BagUnit> siftGiftFashionItem(std::vector<BagUnit> units);

}
