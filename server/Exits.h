#pragma once
// Exits of a common map that lead to a map with a separate copy for each dungeon run or battle. They are closed unless
// a feature handles them.

#include "config/SceneRow.h"
#include "server/Game.h"

namespace server {

// Handles the exits into all maps of that type, and flights to them. Call it when the server starts.
void onExitInto(Game&, int mapType, void (*enter)(Player&, const SceneExit&));

}
