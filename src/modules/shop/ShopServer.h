#pragma once
// For features that sell something of the shop's in their own way.

#include "server/Game.h"

namespace server {
std::int64_t goldPriceOf(Game&, int itemTId);  // today, with its discount; it has to be sold for gold
}
