#pragma once
// A game master's panel. Its button shows if the server says that the player is a game master.

#include "core/managers/UIManager.h"

namespace Event {
struct GmRightUpdate {};
}

bool isGmOpen();  // only decides whether the button shows: the server checks each command

SCREEN(GMUI);
