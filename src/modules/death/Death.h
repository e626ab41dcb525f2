#pragma once
// Shown after a death, unless the map has a panel of its own.

#include "core/managers/UIManager.h"

SCREEN(BattleDeadUI, std::string killerName, int deathType, std::int64_t fightDiff, std::int64_t extra);
