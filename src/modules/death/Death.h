#pragma once
// The player has died: what he is told, and how he can revive. Some maps have a panel of their own.

#include "core/managers/UIManager.h"

SCREEN(BattleDeadUI, std::string killerName, int deathType, std::int64_t fightDiff, std::int64_t extra);
