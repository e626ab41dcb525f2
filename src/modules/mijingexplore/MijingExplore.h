#pragma once
// The secret realm: cities in the clouds. Whoever explores those of a line in their order wins what is at its end.

#include "core/managers/UIManager.h"

namespace MijingExploreInterface {

int getCanExploreCount();  // explorations that are left
void onOpenPanelHandler();

}

SCREEN(MijingExploreUI);
SCREEN(MijingLineUI);  // all lines, and what they bring
