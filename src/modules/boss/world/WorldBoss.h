#pragma once
// Bosses for all players of a server. World bosses appear at fixed times, elite bosses soon after their death.

#include "core/managers/UIManager.h"
#include "protocol/PlayerProtocol.h"

namespace Event {
struct WorldBossStateRefres {};  // the red dots may have changed
struct WorldBossUIRefresh {};    // the list of bosses may have changed
}

namespace WorldBoss {

int getBossNum();  // boxes from elite bosses today
int getBoxesPerDay();
bool isAllBossKilled();  // no world boss is alive that the player can fight
// Requests the award pool of this map's boss, or that of the cross-server bosses, unless it is shown already.
void askAwardPool();

}

SCREEN(WorldBossDamageRankUI, int bossId);
SCREEN(ActivityBossOpenUI, int bossId);  // announces that an elite boss is back
// `begun`: in server time; 0: now.
SCREEN(WorldBossDiceUI, int awardId, int seconds, std::int64_t begun);
SCREEN(WorldBossAwardPoolUI, std::int64_t pool, std::string topGuild, std::string topPlayer);
SCREEN(WorldBossTipsUI, SC_PLAYER_DEAD);  // offers to revive a player who has died on a boss's map
