#pragma once
// The gifts of a player's first seven days.

#include "core/managers/UIManager.h"

SCREEN(SevendayLoginUI, int day);  // 0: opens with the most useful day

namespace SevendayLoginInterface {

void onOpenPanelHandler();  // tells the player why if it can't open

}
