#pragma once

#include "core/managers/UIManager.h"
#include "protocol/DailyLotteryProtocol.h"

namespace Event {
struct DailyLotteryStatusRefresh {};  // a lottery was announced, opened or closed
struct DailyLotteryDataCallBack {     // the data for the lottery's window has arrived
    int activityId = 0;
};
struct DailyLotteryTimesRefresh {};  // the number of draws left has changed
}

namespace DailyLottery {

void openDailyLotteryUI();
void requestLotteryData();
bool checkCanLottery();    // a lottery was announced, or is open
bool getMainUIRedFlag();   // there are draws left
void againDailyLottery();  // draws ten more times, from the window that shows the last ten prizes

}

SCREEN(DailyLotteryUI);
struct LotteryResults {
    std::vector<LotteryResult> list;
};
SCREEN(DailyLotteryRewardUI, LotteryResults);
