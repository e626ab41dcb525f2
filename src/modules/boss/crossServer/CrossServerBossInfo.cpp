/*
 * Keeps the cross-server bosses' states from the latest panel packet, and answers from them which
 * bosses the player can fight and in what order to list them.
 */
#include "modules/boss/crossServer/CrossServerBossInfo.h"

#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// at() relies on synBossState() having dropped the bosses without a row.
static int levelOf(const CrossBossState& state) { return conf::kuafu_boss_config().at(state.bossTId).lev; }
static bool isReachable(const CrossBossState& state) { return levelOf(state) <= master().attributes().level; }

void CrossServerBossInfo::synBossState(const SC_CROSS_BOSS_PANEL& panel) {
    refreshTimeList = panel.refreshTimeList;
    bossState = panel.bossState;
    std::erase_if(bossState,
                  [](const CrossBossState& state) { return !conf::kuafu_boss_config().find(state.bossTId); });
}

bool CrossServerBossInfo::checkHaveBossToOperate() const {
    auto canBeFought = [](const CrossBossState& state) {
        return state.killed == BOSS_STATE_REFRESH && isReachable(state);
    };
    return FuncOpen::checkSysFuncOpen(CROSS_BOSS) && std::ranges::any_of(bossState, canBeFought);
}

std::vector<CrossBossState> CrossServerBossInfo::getBossListBySort() const {
    std::vector<CrossBossState> sorted = bossState;
    // False sorts before true. For a player of level 50, a living boss of level 40 comes first,
    // then a killed one of level 30, then any of level 60. Equal keys keep the server's order.
    std::ranges::stable_sort(sorted, {}, [](const CrossBossState& state) {
        return std::tuple(!isReachable(state), state.killed != BOSS_STATE_REFRESH, levelOf(state));
    });
    return sorted;
}
