#pragma once
// A player who reconnects counts as never gone: he isn't greeted again. The time at which somebody was last online is
// known even if his program was killed.

#include "server/Game.h"

namespace server {

bool isReconnecting(Player& player);    // only valid while the player enters the game
std::int64_t lastSeen(Player& player);  // when he was last online, without the login that has just begun; 0: never

}
