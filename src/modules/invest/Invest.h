#pragma once
// The investment plan and the rank fund:
// bought once for gold, they give more back, by the day or by the player's level.

#include "core/managers/UIManager.h"

namespace Event {
struct InvestUpdate {};       // either of them has changed
struct InvestStateChange {};  // one was bought
}

namespace Invest {
void openInvestUI();
bool checkInvestOpen();    // the plan is on sale, or still has something to give
bool checkInvestAward();   // something of it can be taken now
bool checkInvest2Award();  // likewise of the rank fund
}

SCREEN(InvestUI);
SCREEN(RankFundUI);
