#pragma once
// Who takes up a lost connection has been here all the time: he isn't greeted anew. When somebody was last here is known
// also if he never said goodbye, as his program was killed.

#include "server/Game.h"

namespace server {

// Asked while he enters:
bool isReturning(Player& player);
std::int64_t lastSeen(Player& player);  // 0: never

}
