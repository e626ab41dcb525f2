#pragma once

#include "server/Game.h"

namespace server {
void addSpirit(Player&, std::int64_t spirit);  // practising the inner arts costs it
}
