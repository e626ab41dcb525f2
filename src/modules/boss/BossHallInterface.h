#pragma once
// The window of all bosses: elite, world, cross-server, and those of the VIP dungeons.

#include "config/FuncOpenDefine.h"
#include "core/managers/UIManager.h"

namespace BossHallInterface {

// If the whole hall is closed, the player is told why. If only that page is closed, he isn't.
void openBossHallUI(SYSFUNCDEFINE page = PLAYHALL_ELITE_BOSS);
bool getBossHallRedState();
bool checkBossRedDot();       // elite bosses can still give the player a box today
bool checkWorldBossRedDot();  // a world boss is alive that the player may fight

}

SCREEN(BossHallUI, std::string pageName);  // "eliteBoss", "worldboss", "crossServerBoss" or "dupVipUI"
