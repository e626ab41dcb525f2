#pragma once
// Bosses shared by several servers. The player flies to a "middle map", and walks from there to the map of a boss.

#include "core/managers/UIManager.h"

struct BossLeader;
struct RedBagVo;

namespace Event {
struct CrossServerBossPanelRefresh {};  // the server has sent the bosses' states
}

namespace CrossServerBossInterface {

bool isAtTheBosses();           // the player is on the middle map, or fights such a boss
const BossLeader& getLeader();  // in the latest damage ranking

}

// A red packet to open. If its id is 0, the shares of RedPacketInfo::redBagDetails are shown.
SCREEN(WorldBossREUI, RedBagVo packet);
SCREEN(CrossServerBossListUI);
SCREEN(CrossServerBossTraceUI, int bossId);
