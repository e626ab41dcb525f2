#pragma once

#include <cstdint>

namespace server {
class Player;
void gainVipExp(Player&, std::int64_t gain);  // levels rise by themselves
}
