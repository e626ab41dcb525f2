#pragma once

#include "core/managers/UIManager.h"
#include "modules/rank/RankDefine.h"

namespace Event {
struct RankDataInit {  // a list has arrived
    RankType type;
};
struct RankDataUpdate {};  // all lists are out of date
struct PlayerDataReady {   // the chosen player's appearance has arrived
    RankPlayerVo data;
};
}

namespace RankInterface {
// Opens the window on that tab, or on the first one if that tab is closed.
void openRankPanel(ViewRankType tabIndex = ViewRankType::Fight);
}

SCREEN(RankMainUI, std::string pageName);
