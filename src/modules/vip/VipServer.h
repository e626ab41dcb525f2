#pragma once

#include <cstdint>

namespace server {
class Player;
void gainVipExp(Player&, std::int64_t gain);  // also raises the level if there is enough experience
}
