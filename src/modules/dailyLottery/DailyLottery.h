#pragma once
// The daily lottery: whether one is running, and how to open it.

#include "core/managers/UIManager.h"
#include "protocol/DailyLotteryProtocol.h"

namespace Event {
struct DailyLotteryStatusRefresh {};  // one was announced, opened or closed
struct DailyLotteryDataCallBack {     // its panel has arrived
    int activityId = 0;
};
struct DailyLotteryTimesRefresh {};  // how many draws are left
}

namespace DailyLottery {

void openDailyLotteryUI();
void requestLotteryData();  // its panel
bool checkCanLottery();     // one was announced, or is open
bool getMainUIRedFlag();    // there are draws left
void againDailyLottery();   // ten more, from the window that shows the last ten

}

SCREEN(DailyLotteryUI);
struct LotteryResults {
    std::vector<LotteryResult> list;
};
SCREEN(DailyLotteryRewardUI, LotteryResults);
