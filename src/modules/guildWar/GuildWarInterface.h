#pragma once

#include "core/managers/UIManager.h"
#include "protocol/GuildWarProtocol.h"

namespace GuildWarInterface {

void openEnterUI();  // opens the lobby, or says which level the player needs

// ---- for the war's own screens
void openGuildWarBossUI();
void openGuildWarRankUI(int type);  // RANK_OF_THIS_WAR or RANK_OF_LAST_WAR
void gotoBoss();                    // walks there, and starts auto-fight
void gotoResArea();                 // the same at the nearer resources
bool isAttack();                    // the player's guild doesn't own the boss

}

SCREEN(GuildWarMainWindowUI);
SCREEN(GuildWarBattleUI);
SCREEN(GuildWarBossUI);
SCREEN(GuildWarRankUI, int type);
SCREEN(GuildWarResultUI, GuildWarResult);
