#pragma once

#include "core/managers/UIDefine.h"

SCREEN(SwordPoolUI);  // opens if the main quest needs a higher level; implemented in modules/swordpool
