#pragma once
// The window of all bosses: elite, world, cross-server, and those of the VIP dungeons.

#include "config/FuncOpenDefine.h"
#include "core/managers/UIManager.h"

namespace BossHallInterface {

// Says why the hall is closed, but not why only the page is.
void openBossHallUI(SYSFUNCDEFINE page = PLAYHALL_ELITE_BOSS);
bool getBossHallRedState();
bool checkBossRedDot();       // elite bosses can still give him a box today
bool checkWorldBossRedDot();  // a world boss that he may fight is alive

}

SCREEN(BossHallUI, std::string pageName);  // "eliteBoss", "worldboss", "crossServerBoss" or "dupVipUI"
