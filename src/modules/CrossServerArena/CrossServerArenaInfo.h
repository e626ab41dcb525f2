#pragma once
// The player's standing in the duels between servers: moduleInfo<CrossServerArenaInfo>()

#include "config/DuelRow.h"
#include "core/Kept.h"
#include "modules/master/OutlastsLoss.h"
#include "protocol/CrossServerArenaProtocol.h"

namespace CrossServerArenaDefine {

constexpr int ExitTime = 10, BeginTime = 3, FightTime = 120;  // seconds
constexpr int MaxStreakWin = 8;
constexpr int RankRewardEffectID = 34025, MatchEffectID = 34028;

}

// A stage as screens show it. There are five tiers of five steps; no stage counts as the first.
struct DuelStage {
    explicit DuelStage(int index);
    int index;
    std::string name;
    const char* icon;

    // How far those points have filled it. The last stage stays full.
    struct Progress {
        std::string text;
        float percent;
    };
    Progress progress(int score) const;
};

struct CrossServerArenaInfo : OutlastsLoss<CrossServerArenaInfo> {
    CrossServerArenaInfo();

    int rankIndex = 0, score = 0, fightTimes = 0, streakWin = 0;
    std::vector<WinAward> awardStateList;  // the chests, in the order of their wins

    SC_CROSS_1V1_CHART_PANEL chart;
    int rankPageNum = 1, rankTotalPageNum = 1;
    std::vector<DuelChartRow> rankList;  // all pages that have come

    SC_CROSS_1V1_ENTER_MAP enemy;
    bool isMatching = false;    // the server looks for an opponent, as long as he watches the search
    bool showFeatShop = false;  // when he is back from the duel

    void updateInfo(const SC_CROSS_1V1_PANEL& panel);
    void updateChartList(const SC_CROSS_1V1_CHART& page);
    void updateRewardList(const WinAward& award);
    void updateScore(const DuelResult& result);
};

inline CrossServerArenaInfo& duelInfo() { return moduleInfo<CrossServerArenaInfo>(); }
