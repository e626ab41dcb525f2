#pragma once

#include "core/Kept.h"
#include "protocol/OperateActivityProtocol.h"

#include <map>
#include <optional>

namespace Event {
// Includes activities that other features handle.
struct OperateActivityCnfUpdate {
    const std::vector<ActivityCnfEntry>& activity_cnf;
};
struct OperateActivityStateUpdate {
    int activityId = 0;
    ACTIVITY_STATUS status{};
};
struct OperateActivityRedState {};  // the red dots may have changed

// Changes in one activity:
struct OperateActivity2AwardState {  // its awards
    int id = 0;
};
struct ChargeOrConsume {  // the gold recharged or spent for it
    int id = 0;
};
struct OperateActivitySignInUpdate {
    int id = 0;
};
struct OperateActivityUpdateRemainTimes {  // its exchanges
    int id = 0;
};
struct OperateActivityDailyBuyUpdate {};  // the bargains have changed, or the player has bought one
}

// An activity isn't listed before its configuration and its data have arrived, in any order.
struct OperateActivityRecord {
    ActivityCnfEntry cnf;
    ActivityDesc uiDesc;
    bool isConfigured = false, hasData = false;

    // ---- data for certain kinds of activity
    std::int64_t parm = 0;  // gold spent or recharged
    std::vector<AwardTier> awardList;
    std::vector<DoubleActivityRecord> double_cfg_list;             // sorted by start
    std::optional<std::vector<DoubledArea>> double_activity_list;  // with double rewards now; none: not received yet
    std::vector<SignInDay> activity_data;
    int sign_in_day = 0, today_id = 0;  // number of days signed in; today's position in activity_data, from 1
    Awards dropItems;
    std::vector<AreaDefine> areas;
    std::vector<ExchangeGroup> itemGroup;

    bool isReady() const { return isConfigured && hasData; }
    const SignInDay* signInDay(int place) const;  // `place`: from 1; nullptr: no such day
    bool isSignInBonusDue() const { return sign_in_day == std::ssize(activity_data) - 1; }
    bool isDoubled(AreaDefine area) const;
};

struct RushGoods {
    bool noShowedRed = true;  // the page has a red dot: from each login until the player closes it
    std::vector<RushGood> list;
    std::vector<RushBought> myList;

    bool isSoldOut(const RushGood& good) const;  // for this player
    std::vector<RushGood> inOrder() const;       // sold-out goods come last
};

// The server's activities: operateActivityInfo()
class OperateActivityInfo : public NewAtLogin {
public:
    // ---- the configuration
    void configure(const ActivityCnfEntry& entry);
    void setStatus(int id, ACTIVITY_STATUS status);
    const OperateActivityRecord* getActivityData(int id) const;
    OperateActivityRecord& getActivityDataById(int id) { return activityData_[id]; }  // creates a missing record
    void noteData(int id) { getActivityDataById(id).hasData = true; }
    std::vector<const OperateActivityRecord*> getActivityList() const;  // the activities shown in the hall

    // ---- for other features
    int bossHuntId() const;  // 0: none
    bool bHadDoubleInfo(AreaDefine area) const;

    // ---- is there something to take?
    bool checkRedTemplate2(int id) const;  // awards for gold
    bool checkRedTemplate4(int id) const;  // sign-in
    bool checkRedTemplate6(int id) const;  // exchange
    bool checkRedTemplate7() const;        // bargains

    RushGoods rushGoods;

private:
    std::map<int, OperateActivityRecord> activityData_;
};
inline OperateActivityInfo& operateActivityInfo() { return kept<OperateActivityInfo>(); }

bool canExchange(const ExchangeGroup& group);  // exchanges are left, and the player can pay and has a use for the item
