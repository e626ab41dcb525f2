#pragma once
// The panel of a game master. Whoever the server names one gets a button for it over the world.

#include "core/managers/UIManager.h"

namespace Event {
struct GmRightUpdate {};
}

bool isGmOpen();  // only shows the button: the server checks each command

SCREEN(GMUI);
