#pragma once
// The secret realm: cities in the clouds. A player who explores a line's cities in their order wins the award at the
// line's end.

#include "core/managers/UIManager.h"

namespace MijingExploreInterface {

int getCanExploreCount();
void onOpenPanelHandler();  // opens the window

}

SCREEN(MijingExploreUI);
SCREEN(MijingLineUI);  // all lines, and their awards
