#pragma once
// The window of all bosses: elite, world, cross-server, and those of the VIP dungeons.

#include "config/FuncOpenDefine.h"
#include "core/managers/UIManager.h"

namespace BossHallInterface {

// If the hall or that page is closed to the player, a message says why.
bool openBossHallUI(SYSFUNCDEFINE page = PLAYHALL_ELITE_BOSS);
bool getBossHallRedState();
bool checkBossRedDot();       // elite bosses can still give the player a box today
bool checkWorldBossRedDot();  // a world boss is alive that the player may fight

}

SCREEN(BossHallUI, std::string pageName);  // "eliteBoss", "worldboss", "crossServerBoss" or "dupVipUI"
