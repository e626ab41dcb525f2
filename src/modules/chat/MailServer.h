#pragma once
// What waits in a player's mailbox.

#include "server/Game.h"

namespace server {

std::int64_t countMailed(Player&, int itemTId);  // how many of that item are in mails that the player hasn't taken yet

}
