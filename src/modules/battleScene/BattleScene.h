#pragma once
// The screen that lies over the world: who the player is and how he fares.

#include "core/managers/UIManager.h"

SCREEN(BattleUI);
