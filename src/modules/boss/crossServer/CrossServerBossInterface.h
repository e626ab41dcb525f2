#pragma once
// Bosses shared by several servers. The player flies to the middle map, and walks from there to the map of a boss.

#include "core/managers/UIManager.h"

struct BossLeader;
struct RedBagVo;

namespace Event {
struct CrossServerBossPanelRefresh {};  // the server has sent their states
}

namespace CrossServerBossInterface {

bool isAtTheBosses();           // the player is on the middle map, or in a fight
const BossLeader& getLeader();  // the leader of the last ranking

}

// If the packet has no id, the screen lists who had a share of the one that the server has just announced.
SCREEN(WorldBossREUI, RedBagVo packet);
SCREEN(CrossServerBossListUI);
SCREEN(CrossServerBossTraceUI, int bossId);
