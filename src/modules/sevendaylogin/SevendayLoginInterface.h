#pragma once
// The gifts of a player's first seven days.

#include "core/managers/UIManager.h"

SCREEN(SevendayLoginUI, int day);  // 0: the first day with a gift to claim, or today

namespace SevendayLoginInterface {

void onOpenPanelHandler();  // opens the window, or says why it can't

}
