#pragma once
// What the stand-in's players wear.

#include "protocol/BagProtocol.h"
#include "server/Player.h"

namespace server {

const std::vector<BagUnit>& wornItems(Player&);
// Puts on a new piece; the one in its place goes into the bag. False: it is no equipment, or the bag has no room.
bool wearItem(Player&, int itemTId, int strength, BagSource source);
std::vector<BagUnit> equipmentSet(int set, int strength);  // all eight pieces of set 1 (the plainest) to 3

}
