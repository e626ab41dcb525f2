#pragma once
// The investment plan and the rank fund. Both are bought once for gold, and pay back more: the plan by day, the fund by
// level.

#include "core/managers/UIManager.h"

namespace Event {
struct InvestUpdate {};
struct InvestStateChange {};  // the plan or the fund was bought
}

namespace Invest {
void openInvestUI();
bool checkInvestOpen();    // the plan is on sale, or has awards left
bool checkInvestAward();   // the plan has an award to take now
bool checkInvest2Award();  // the fund has an award to take now
}

SCREEN(InvestUI);
SCREEN(RankFundUI);
