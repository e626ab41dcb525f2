#pragma once
// A player who reconnects was here all the time: he isn't greeted again. The time at which somebody was last online is
// known even if his program was killed.

#include "server/Game.h"

namespace server {

// Valid while he enters:
bool isReturning(Player& player);
std::int64_t lastSeen(Player& player);  // 0: never

}
