#pragma once

#include "modules/boss/world/WorldBossInfo.h"

// What the server has told of the cross-server bosses: kept<CrossServerBossInfo>()
class CrossServerBossInfo {
public:
    void synBossState(const SC_CROSS_BOSS_PANEL& panel);
    bool checkHaveBossToOperate() const;  // one that the player may fight is alive
    // Those of his level first, among them the living ones, then the weaker.
    std::vector<CrossBossState> getBossListBySort() const;

    std::vector<BossRefreshTime> refreshTimeList;
    std::vector<CrossBossState> bossState;  // in the server's order; each has a row
    BossLeader leader;
    bool isInMidMap = false;  // from his arrival there until he is in the open country again
};
