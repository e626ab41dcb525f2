/*
 * Keeps one entry per lottery and fills it from several packets. The activity list makes the
 * entries and has to come first, since packets for an unknown id are ignored; after that their
 * order does not matter. One id is remembered as the current lottery. For an id without an entry
 * the readers answer closed and 0 draws.
 */
#include "modules/dailyLottery/DailyLotteryInfo.h"

static bool isOn(ACTIVITY_STATUS status) { return status == ACTIVITY_STATUS_PRE || status == ACTIVITY_STATUS_OPEN; }

// Clears what the lottery's own packets have sent, as the server sends them again.
void DailyLotteryInfo::initDailyLotteryData(const std::vector<ActivityCnfEntry>& activities) {
    for (const ActivityCnfEntry& activity : activities) {
        if (activity.activity_type != ACTIVITY_TYPE::DAILYLOTTERY) continue;
        activityData_[activity.id] = {.cnf = activity};
        // If several lotteries are on, the last one in the list becomes the current one.
        if (isOn(activity.status)) openActivityId_ = activity.id;
    }
}

bool DailyLotteryInfo::updateDailyLotteryData(int activityId, ACTIVITY_STATUS status) {
    LotteryEntry* known = entry(activityId);
    if (!known) return false;
    known->cnf.status = status;
    // Closing a lottery clears the id only if it is the current one: when 1 closes while 2 is
    // current, 2 stays.
    if (isOn(status)) openActivityId_ = activityId;
    else if (openActivityId_ == activityId) openActivityId_ = 0;
    return true;
}

void DailyLotteryInfo::setDailyLotteryPanel(const SC_DAILY_LOTTERY_PANEL& panel) {
    LotteryEntry* known = entry(panel.activityId);
    if (!known) return;
    known->changeGold = panel.changeGold;
    known->log = panel.log;
    if (known->log.size() > lotteryLogsKept) known->log.resize(lotteryLogsKept);
}

void DailyLotteryInfo::setDailyLotteryTimesInfo(const SC_DAILY_LOTTERY_TIMES_INFO& times) {
    LotteryEntry* known = entry(times.activityId);
    if (!known) return;
    known->times = times.times;
    known->lotteryTimes = times.lotteryTimes;
}

void DailyLotteryInfo::setDailyLotteryAwardCfg(const SC_DAILY_LOTTERY_AWARD_CFG& cfg) {
    LotteryEntry* known = entry(cfg.activityId);
    if (!known) return;
    known->maxLotteryTimes = cfg.maxLotteryTimes;
    known->awards = cfg.awards;
}

LotteryEntry* DailyLotteryInfo::entry(int activityId) { return findIn(activityData_, activityId); }

const LotteryEntry* DailyLotteryInfo::getDailyLotteryData(int activityId) const {
    return findIn(activityData_, activityId);
}

ACTIVITY_STATUS DailyLotteryInfo::getDailyLotteryStatus(int activityId) const {
    const LotteryEntry* known = getDailyLotteryData(activityId);
    return known ? known->cnf.status : ACTIVITY_STATUS_CLOSE;
}

int DailyLotteryInfo::getDailyLotteryTimes(int activityId) const {
    const LotteryEntry* known = getDailyLotteryData(activityId);
    if (!known || !known->maxLotteryTimes) return 0;
    // With a maximum of 10 and 7 draws made, 3 are left. With a maximum of 0 the server's own
    // count of draws left is used.
    return *known->maxLotteryTimes == 0 ? known->times : *known->maxLotteryTimes - known->lotteryTimes;
}
