#pragma once
// Shown after a death, unless the map handles it differently, or the settings revive the player at home.

#include "core/managers/UIManager.h"

SCREEN(BattleDeadUI, std::string killerName, int deathType, std::int64_t fightDiff, std::int64_t extra);
