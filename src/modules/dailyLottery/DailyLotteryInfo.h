#pragma once
// The lotteries, as sent by the server: kept<DailyLotteryInfo>()

#include "core/Kept.h"
#include "modules/dailyLottery/DailyLottery.h"
#include "protocol/OperateActivityProtocol.h"

#include <map>
#include <optional>

struct LotteryEntry {
    ActivityCnfEntry cnf;
    std::int64_t changeGold = 0;  // recharging this much gold gives more draws
    std::vector<LotteryLog> log;
    int times = 0;                       // draws left; unused if there is a maximum
    int lotteryTimes = 0;                // draws made
    std::optional<int> maxLotteryTimes;  // 0: no maximum; none: not received yet
    std::vector<LotteryAward> awards;
};

class DailyLotteryInfo {
public:
    void initDailyLotteryData(const std::vector<ActivityCnfEntry>& activities);
    bool updateDailyLotteryData(int activityId, ACTIVITY_STATUS status);  // false: the activity is no lottery
    void setDailyLotteryPanel(const SC_DAILY_LOTTERY_PANEL& panel);
    void setDailyLotteryTimesInfo(const SC_DAILY_LOTTERY_TIMES_INFO& times);
    void setDailyLotteryAwardCfg(const SC_DAILY_LOTTERY_AWARD_CFG& cfg);

    int getDailyLotteryOpenId() const { return openActivityId_; }  // 0: no lottery
    const LotteryEntry* getDailyLotteryData(int activityId) const;
    ACTIVITY_STATUS getDailyLotteryStatus(int activityId) const;
    int getDailyLotteryTimes(int activityId) const;  // draws left

    bool drawsQuickly = false;  // the player's choice

private:
    LotteryEntry* entry(int activityId);
    std::map<int, LotteryEntry> activityData_;
    int openActivityId_ = 0;
};
