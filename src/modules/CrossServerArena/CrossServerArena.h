#pragma once
// Duels between players of different servers.

#include "core/managers/UIManager.h"
#include "protocol/CrossServerArenaProtocol.h"

namespace Event {
struct CrossServerArenaUIRefreshPanel {};
struct CrossServerArenaUIRefreshMatch {  // the search has ended, or goes on after a lost connection
    bool isMatching;
};
struct CrossServerArenaUIRefreshAward {};
struct CrossServerArenaChartPanel {};  // yesterday's stage and its reward have arrived
struct CrossServerArenaChart {};       // a page of the ranking has arrived
struct crossServerRedDot {};           // a reward may have become available, or was taken
}

namespace CrossServerArena {

void openWindow();
bool checkRankRewardState();  // the day's reward can be taken
bool checkWinRewardState();   // a chest can be opened

}

SCREEN(CrossServerArenaWindowUI);
SCREEN(CrossServerArenaRankUI);
SCREEN(CrossServerArenaRankInfoUI, WeakRef<DisplayObject> anchor);
SCREEN(CrossServerArenaCountDownUI, int seconds);
SCREEN(CrossServerFightTraceUI);
SCREEN(CrossServerArenaResultUI, DuelResult);
