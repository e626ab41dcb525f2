#pragma once
// What the stand-in's features give players, and take from them.

#include "protocol/BagProtocol.h"
#include "server/Player.h"

namespace server {

bool hasRoom(Player&, int itemTId, std::int64_t count);
// All, or none: there is no room. With an expTime they are good until then.
bool giveItem(Player&, int itemTId, std::int64_t count, BagSource source, std::int64_t expTime = 0);
bool takeItem(Player&, int itemTId, std::int64_t count);  // all, or none: there aren't so many
std::int64_t countItem(Player&, int itemTId);
void emptyBag(Player&);

}
