#pragma once

#include "modules/master/Bag.h"

namespace Bag {

// Uses the items that should be used automatically. At login some may be left: they came while the connection was lost,
// or the request to use them didn't reach the server.
void useLeftovers();

// Reports items that came while the connection was lost, as the player may have requested them and missed the answer.
// Only a message: effects by source, like drops from a monster, would be out of date.
void reportMissed(const Event::BagRefresh& missed);

// Offers new costumes from gifts for use, and returns the other units.
std::vector<BagUnit> siftGiftFashionItem(std::vector<BagUnit> units);

}
