#pragma once
// The states of the seven login days, from the server. Days count from 1.

#include "config/SevenDaysRow.h"
#include "core/Kept.h"
#include "modules/item/AwardList.h"
#include "protocol/SevendayLoginProtocol.h"

namespace Event {
struct SevenDayLoginFlyAward {  // the award of this day was just taken; the record still has the old state
    int day;
};
struct SevenDayLoginStateChange {};
}

inline int dayAfter(int day, int more) { return ((day - 1 + more) % TOTAL_DAYS + TOTAL_DAYS) % TOTAL_DAYS + 1; }

class SevendayLoginInfo {
public:
    void initSevendayLoginList(std::vector<LoginDay> list);
    LoginDayState getState(int day) const;
    bool isClose() const;        // all awards are taken, or their states haven't arrived
    bool isServerClose() const;  // closed for all players
    bool isCanOpen() const { return !isClose() && !isServerClose(); }
    bool checkHasAwardCanGet() const;
    // whether an award is ready in the three days to the left, and to the right; day 1 follows day 7
    std::pair<bool, bool> checkLeftRightHasRewardCanGet(int day) const;

    int firstCanGetIndex() const;              // the day that the screen opens with
    int getSelectedDayAfterGetReward() const;  // the day that the screen shows after a claim
    int getLastCanGetIndex() const;            // the latest day that was reached

    static const SevenDaysRow* row(int day);  // nullptr: there is no such day
    static Awards getAwardList(int day);      // without costumes for the other sex

private:
    std::map<int, LoginDayState> states_;
};

inline SevendayLoginInfo& sevenDays() { return kept<SevendayLoginInfo>(); }
