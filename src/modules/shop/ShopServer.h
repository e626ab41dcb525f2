#pragma once
// For features that sell something of the shop's in their own way.

#include "server/Game.h"

namespace server {
std::int64_t goldPriceOf(Game&, int itemTId);  // today, with its discount; it has to be sold for gold

// For a try that buys its missing material by itself, at today's price: for bound gold where the shop takes that, the
// rest of it in gold; else for gold. False: too little of both, or it isn't sold.
bool payForMissing(Player&, int itemTId, std::int64_t count);
}
