#pragma once
// The investment plan and the rank fund: bought once for gold, they give more back, by day or by level.

#include "core/managers/UIManager.h"

namespace Event {
struct InvestUpdate {};       // either of them has changed
struct InvestStateChange {};  // one was bought
}

namespace Invest {
void openInvestUI();
bool checkInvestOpen();    // the plan is on sale, or has awards left
bool checkInvestAward();   // it has an award to take now
bool checkInvest2Award();  // the same for the rank fund
}

SCREEN(InvestUI);
SCREEN(RankFundUI);
