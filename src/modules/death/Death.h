#pragma once
// The player has fallen: what he reads then, and how he rises. Some maps have a panel of their own for it.

#include "core/managers/UIManager.h"

SCREEN(BattleDeadUI, std::string killerName, int deathType, std::int64_t fightDiff, std::int64_t extra);
