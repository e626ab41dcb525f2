#pragma once
// Shown when the player has died. Some maps have a panel of their own.

#include "core/managers/UIManager.h"

SCREEN(BattleDeadUI, std::string killerName, int deathType, std::int64_t fightDiff, std::int64_t extra);
