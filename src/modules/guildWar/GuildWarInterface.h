#pragma once
// The guild war: its lobby, and what its own screens ask.

#include "core/managers/UIManager.h"
#include "protocol/GuildWarProtocol.h"

namespace GuildWarInterface {

void openEnterUI();  // the lobby; or says that he is too young for it

// ---- for its own screens
void openGuildWarBossUI();
void openGuildWarRankUI(int type);  // RANK_OF_THIS_WAR or RANK_OF_LAST_WAR
void gotoBoss();
void gotoResArea();  // the nearer of the two
bool isAttack();     // his guild doesn't hold the boss

}

SCREEN(GuildWarMainWindowUI);
SCREEN(GuildWarBattleUI);
SCREEN(GuildWarBossUI);
SCREEN(GuildWarRankUI, int type);
SCREEN(GuildWarResultUI, GuildWarResult);
