#pragma once
// Bosses shared by several servers. The player flies to the middle map, and walks from there to the map of a boss.

#include "core/managers/UIManager.h"

struct BossLeader;
struct RedBagVo;

namespace Event {
struct CrossServerBossPanelRefresh {};  // the server has sent the bosses' states
}

namespace CrossServerBossInterface {

bool isAtTheBosses();           // the player is on the middle map, or in a fight
const BossLeader& getLeader();  // the leader of the last ranking

}

// Without an id, the screen lists the shares in RedPacketInfo::redBagDetails.
SCREEN(WorldBossREUI, RedBagVo packet);
SCREEN(CrossServerBossListUI);
SCREEN(CrossServerBossTraceUI, int bossId);
