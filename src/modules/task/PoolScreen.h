#pragma once

#include "core/managers/UIDefine.h"

SCREEN(SwordPoolUI);  // a tap on a main quest that needs a higher level opens it; in modules/swordpool
