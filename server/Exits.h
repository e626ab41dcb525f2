#pragma once
// Exits of a common map that lead to a map of which each play has its own copy. They are closed unless a feature
// handles them.

#include "config/SceneRow.h"
#include "server/Game.h"

namespace server {

// For all maps of that type, also when a player flies there. Add it at the start.
void onExitInto(Game&, int mapType, void (*enter)(Player&, const SceneExit&));

}
