#pragma once
// The screen that lies over the world: who the player is and how he fares.

#include "core/managers/UIManager.h"

namespace Event {  // told to it
// "EXP + 120".
struct ShowAddExpText {
    std::string text;
};
// The bar runs on, through so many new levels.
struct UpdateExpAction {
    int levels;
};
struct MiniMapChange {};  // the player is on another map
}

SCREEN(BattleUI);
SCREEN(BattleDeadUI, std::string killerName, int deathType, std::int64_t fightDiff, std::int64_t extra);
