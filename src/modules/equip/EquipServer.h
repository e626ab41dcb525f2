#pragma once
// The players' worn equipment on the stand-in: the container EQUIP of modules/bag/BagServer.h.

#include "modules/item/AwardList.h"
#include "protocol/BagProtocol.h"
#include "server/Player.h"

namespace server {

const std::vector<BagUnit>& wornItems(Player&);
std::vector<BagUnit> equipmentSet(Game&, int set, int strength);  // eight pieces; set: 1 (the plainest) to 3

void openHoles(BagUnit& piece);  // opens the holes that the piece's strength allows

// Puts on a new piece. The old one goes into the bag. False: it is no equipment, or the bag has no room.
bool wearItem(Player&, int itemTId, int strength, BagSource source);
// The new piece takes over strength, stones and refining. The old one goes into the bag (exchange) or is used up
// (reforge).
void exchangeWorn(Player&, int itemTId);
void reforgeWorn(Player&, int itemTId);
// Puts on the pieces for empty places and those of better quality than the worn ones. Returns the others.
Awards wearBetterPieces(Player&, const Awards&);
// Blueprints turn worn pieces of the first set into better ones. If the player wears no piece for the given blueprint,
// returns another that he can use, if any.
int usefulBlueprint(Player&, int itemTId);

}
