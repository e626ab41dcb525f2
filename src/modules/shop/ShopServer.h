#pragma once
// For features that sell the shop's items themselves.

#include "server/Game.h"

namespace server {
std::int64_t goldPriceOf(Game&, int itemTId);  // today's price with discount; the item must be sold for gold

// Pays for missing material that a feature buys automatically, at today's price: with bound gold if the shop takes
// that, the rest in gold. The shop's daily limits don't apply. False: the player has too little, or the material isn't
// sold.
bool payForMissing(Player&, int itemTId, std::int64_t count);
}
