#pragma once

#include "server/Game.h"

namespace server {

std::int64_t countMailed(Player&, int itemTId);  // unclaimed items in the player's mails

}
