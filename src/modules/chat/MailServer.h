#pragma once

#include "server/Game.h"

namespace server {

std::int64_t countMailed(Player&, int itemTId);  // in mails that the player hasn't taken yet

}
