#pragma once

#include "server/Game.h"

namespace server {
void gainSpirit(Player&, std::int64_t spirit);  // which practice of the inner arts takes
}
