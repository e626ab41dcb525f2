#pragma once

#include "core/managers/UIDefine.h"

SCREEN(SwordPoolUI);  // where he wins the levels that a quest asks for; modules/swordpool shows it
