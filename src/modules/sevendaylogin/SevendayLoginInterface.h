#pragma once
// The gifts of a player's first seven days.

#include "core/managers/UIManager.h"

SCREEN(SevendayLoginUI, int day);  // 0: the most useful one

namespace SevendayLoginInterface {

void onOpenPanelHandler();  // says why if it can't

}
