#pragma once
// What the stand-in's players wear: the container EQUIP of modules/bag/BagServer.h.

#include "modules/item/AwardList.h"
#include "protocol/BagProtocol.h"
#include "server/Player.h"

namespace server {

const std::vector<BagUnit>& wornItems(Player&);
std::vector<BagUnit> equipmentSet(Game&, int set, int strength);  // all eight pieces of set 1 (the plainest) to 3

void openHoles(BagUnit& piece);  // those that its strength has earned

// Puts on a new piece; the one in its place goes into the bag. False: it is no equipment, or the bag has no room.
bool wearItem(Player&, int itemTId, int strength, BagSource source);
// In these the new piece takes over strength, stones and refining. The old one goes into the bag, or is used up.
void exchangeWorn(Player&, int itemTId);
void reforgeWorn(Player&, int itemTId);
// Puts on pieces for empty places, and those of a finer quality than what he wears there. Gives what is left.
Awards wearWhatIsFiner(Player&, const Awards&);
// A drawing turns a worn piece of the first set into a finer one. Who wears a finer one already has use for another drawing.
int usefulDrawing(Player&, int itemTId);

}
