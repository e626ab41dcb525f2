#pragma once
// A game master's panel. If the server says that the player is one, he gets a button for it.

#include "core/managers/UIManager.h"

namespace Event {
struct GmRightUpdate {};
}

bool isGmOpen();  // only shows the button: the server checks each command

SCREEN(GMUI);
