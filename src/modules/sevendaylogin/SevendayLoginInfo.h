#pragma once
// What the server has told of the seven days: kept<SevendayLoginInfo>().firstCanGetIndex(). Days count from 1.

#include "config/SevenDaysRow.h"
#include "core/Kept.h"
#include "modules/item/AwardList.h"
#include "protocol/SevendayLoginProtocol.h"

namespace Event {
struct SevenDayLoginFlyAward {  // that day's award has just been taken; the record still has the state before
    int day;
};
struct SevenDayLoginStateChange {};
}

inline int dayAfter(int day, int more) { return ((day - 1 + more) % TOTAL_DAYS + TOTAL_DAYS) % TOTAL_DAYS + 1; }

class SevendayLoginInfo {
public:
    void initSevendayLoginList(std::vector<LoginDay> list);
    LoginDayState getState(int day) const;
    bool isClose() const;        // all was taken, or the server hasn't told of them
    bool isServerClose() const;  // for everybody
    bool isCanOpen() const { return !isClose() && !isServerClose(); }
    bool checkHasAwardCanGet() const;
    std::pair<bool, bool> checkLeftRightHasRewardCanGet(int day) const;  // a ready one among the days before, and after

    int firstCanGetIndex() const;              // the day with which the screen opens
    int getSelectedDayAfterGetReward() const;  // the one that it shows after a claim
    int getLastCanGetIndex() const;            // the latest that has come

    static const SevenDaysRow* row(int day);  // nullptr: the content has no such day
    static Awards getAwardList(int day);      // without costumes for the other sex

private:
    std::map<int, LoginDayState> states_;
};

inline SevendayLoginInfo& sevenDays() { return kept<SevendayLoginInfo>(); }
