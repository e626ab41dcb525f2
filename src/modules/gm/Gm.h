#pragma once
// A game master's panel. A player who is one, according to the server, has a button for it.

#include "core/managers/UIManager.h"

namespace Event {
struct GmRightUpdate {};
}

bool isGmOpen();  // only decides whether the button shows: the server checks each command

SCREEN(GMUI);
