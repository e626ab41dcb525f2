#pragma once

#include "config/DuelRow.h"
#include "core/Kept.h"
#include "core/ui/SharedEffects.h"
#include "modules/master/KeptOnReconnect.h"
#include "protocol/CrossServerArenaProtocol.h"

namespace CrossServerArenaDefine {

constexpr int ExitTime = 10, BeginTime = 3;  // seconds
constexpr int MaxStreakWin = 8;
constexpr int RankRewardEffectID = effects::goLight, MatchEffectID = effects::fightLight;

}

// A stage as screens show it. There are five tiers of five steps. Stage 0 is shown as the first one.
struct DuelStage {
    explicit DuelStage(int index);
    int index;
    std::string name;
    const char* icon;

    // How much of the stage these points fill. The last stage is always full.
    struct Progress {
        std::string text;
        float percent;
    };
    Progress progress(int score) const;
};

struct CrossServerArenaInfo : KeptOnReconnect<CrossServerArenaInfo> {
    CrossServerArenaInfo();

    int rankIndex = 0, score = 0, fightTimes = 0, streakWin = 0;  // rankIndex: the stage; 0: unknown
    std::vector<WinAward> awardStateList;                         // the chests, sorted by their number of wins

    SC_CROSS_1V1_CHART_PANEL chart;
    int rankPageNum = 1, rankTotalPageNum = 1;
    std::vector<DuelChartRow> rankList;  // all pages received so far

    SC_CROSS_1V1_ENTER_MAP enemy;
    bool isMatching = false;    // the server is looking for an opponent
    bool showFeatShop = false;  // opens the shop after the duel; no button sets it yet

    void updateInfo(const SC_CROSS_1V1_PANEL& panel);
    void updateChartList(const SC_CROSS_1V1_CHART& page);
    void updateRewardList(const WinAward& award);
    void updateScore(const DuelResult& result);
};

inline CrossServerArenaInfo& duelInfo() { return kept<CrossServerArenaInfo>(); }
