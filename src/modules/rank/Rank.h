#pragma once
// The leaderboards.

#include "core/managers/UIManager.h"
#include "modules/rank/RankDefine.h"

namespace Event {
struct RankDataInit {  // a list has come
    RankType type;
};
struct RankDataUpdate {};  // all lists are out of date
struct PlayerDataReady {   // how the chosen player looks
    RankPlayerVo data;
};
}

namespace RankInterface {
// The window on that tab, or on the first one if that tab is closed.
void openRankPanel(ViewRankType tabIndex = ViewRankType::Fight);
}

SCREEN(RankMainUI, std::string pageName);
