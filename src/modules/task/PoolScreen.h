#pragma once

#include "core/managers/UIDefine.h"

SCREEN(SwordPoolUI);  // where the player wins the levels that a quest needs; implemented in modules/swordpool
