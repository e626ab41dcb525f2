#pragma once
// A player who reconnects counts as never gone: he isn't greeted again. The time at which somebody was last online is
// known even if his program was killed.

#include "server/Game.h"

namespace server {

// Both are valid only while the player enters the game:
bool isReconnecting(Player& player);
std::int64_t lastSeen(Player& player);  // 0: never

}
