#pragma once
// What waits in a player's mailbox.

#include "server/Game.h"

namespace server {

std::int64_t countMailed(Player&, int itemTId);  // items in mails that he hasn't taken yet

}
