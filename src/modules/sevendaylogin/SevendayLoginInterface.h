#pragma once
// The gifts of a player's first seven days.

#include "core/managers/UIManager.h"

SCREEN(SevendayLoginUI, int day);  // 0: the one that matters now

namespace SevendayLoginInterface {

void onOpenPanelHandler();  // or says why not

}
