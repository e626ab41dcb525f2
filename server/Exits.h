#pragma once
// Exits of a common map that lead to a map of which plays have their own copies. Without an answer they are barred.

#include "config/SceneRow.h"
#include "server/Game.h"

namespace server {

// For all maps of that type, also for who flies there. Add it at the start.
void onExitInto(Game&, int mapType, void (*enter)(Player&, const SceneExit&));

}
