#pragma once
// The window of all bosses: elite, world, cross-server, and those of the VIP dungeons.

#include "core/managers/UIManager.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace BossHallInterface {

// On the page of that function. It says why the hall is closed, but nothing where only the page is.
void openBossHallUI(SYSFUNCDEFINE page = PLAYHALL_ELITE_BOSS);
bool getBossHallRedState();

}

SCREEN(BossHallUI, std::string pageName);  // "eliteBoss", "worldboss", "crossServerBoss" or "dupVipUI"
