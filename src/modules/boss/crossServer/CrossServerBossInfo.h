#pragma once

#include "modules/boss/world/WorldBossInfo.h"

class CrossServerBossInfo {
public:
    void synBossState(const SC_CROSS_BOSS_PANEL& panel);
    bool checkHaveBossToOperate() const;  // a boss is alive that the player can fight
    // Sorted by whether the player's level is high enough, then by whether the boss is alive, then by level.
    std::vector<CrossBossState> getBossListBySort() const;

    std::vector<BossRefreshTime> refreshTimeList;
    std::vector<CrossBossState> bossState;  // in the server's order; each has a row in the table
    BossLeader leader;
    bool isInMidMap = false;  // from the player's arrival on the middle map until he is back in the open world
};
