#pragma once
// Bosses that several servers share. The player flies to the middle map, and walks from there to each boss's own.

#include "core/managers/UIManager.h"

struct BossLeader;
struct RedBagVo;

namespace Event {
struct CrossServerBossPanelRefresh {};  // the server has told how they stand
}

namespace CrossServerBossInterface {

bool isAtTheBosses();           // in the middle map, or in a fight
const BossLeader& getLeader();  // of the last ranking

}

// Grabs a red packet. Without an id it shows who had a share of the one that the server has just told about.
SCREEN(WorldBossREUI, RedBagVo packet);
SCREEN(CrossServerBossListUI);
SCREEN(CrossServerBossTraceUI, int bossId);
