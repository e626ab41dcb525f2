#pragma once
// Bosses that a whole server fights: world bosses come by the timetable, elite bosses soon after their death.

#include "core/managers/UIManager.h"
#include "protocol/PlayerProtocol.h"

namespace Event {
struct WorldBossStateRefres {};  // what gives red dots has changed
struct WorldBossUIRefresh {};    // a boss has come or gone
}

namespace WorldBoss {

int getBossNum();  // boxes that elite bosses have given the player today
int getBoxesPerDay();
bool isAllBossKilled();  // no world boss that he may fight is alive
void askAwardPool();     // of the boss on whose map he is, unless it is shown already

}

SCREEN(WorldBossDamageRankUI, int bossId);
SCREEN(ActivityBossOpenUI, int bossId);  // an elite boss that the player follows is back
// `begun`: by the server's clock; 0: now.
SCREEN(WorldBossDiceUI, int awardId, int seconds, std::int64_t begun);
SCREEN(WorldBossAwardPoolUI, std::int64_t pool, std::string topGuild, std::string topPlayer);
SCREEN(WorldBossTipsUI, SC_PLAYER_DEAD);  // for who falls on their maps
