#pragma once
// Who takes up a lost connection has been here all the time: he isn't greeted anew.

#include "server/Game.h"

namespace server {

bool isReturning(Player& player);  // asked while he enters

}
