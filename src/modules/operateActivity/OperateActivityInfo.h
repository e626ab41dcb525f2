#pragma once

#include "core/Kept.h"
#include "protocol/OperateActivityProtocol.h"

#include <map>
#include <optional>

namespace Event {
// The configuration of all activities, as it came; also of kinds that other features keep.
struct OperateActivityCnfUpdate {
    const std::vector<ActivityCnfEntry>& activity_cnf;
};
struct OperateActivityStateUpdate {
    int activityId = 0;
    ACTIVITY_STATUS status{};
};
struct OperateActivityRedState {};  // what gives red dots has changed

// What has changed of one activity
struct OperateActivity2AwardState {  // its awards
    int id = 0;
};
struct ChargeOrConsume {  // the amount that earns them
    int id = 0;
};
struct OperateActivitySignInUpdate {
    int id = 0;
};
struct OperateActivityUpdateRemainTimes {  // its exchanges
    int id = 0;
};
struct OperateActivityDailyBuyUpdate {};  // the bargains, or how many of them he has bought
}

// An activity is listed once both its configuration and the data of its kind have come, in whichever order.
struct OperateActivityRecord {
    ActivityCnfEntry cnf;
    ActivityDesc uiDesc;
    bool isConfigured = false, hasData = false;

    // ---- the data of its kind
    std::int64_t parm = 0;
    std::vector<AwardTier> awardList;
    std::vector<DoubleActivityRecord> double_cfg_list;             // by their start
    std::optional<std::vector<DoubledArea>> double_activity_list;  // what is double now; none: not told yet
    std::vector<SignInDay> activity_data;
    int sign_in_day = 0, today_id = 0;
    Awards dropItems;
    std::vector<AreaDefine> areas;
    std::vector<ExchangeGroup> itemGroup;

    bool isReady() const { return isConfigured && hasData; }
    const SignInDay* signInDay(int place) const;  // from 1; nullptr: there is no such day
    bool isSignInBonusDue() const { return sign_in_day == std::ssize(activity_data) - 1; }
    bool isDoubled(AreaDefine area) const;
};

struct RushGoods {
    bool noShowedRed = true;  // the page wasn't left yet in this connection
    std::vector<RushGood> list;
    std::vector<RushBought> myList;

    bool isSoldOut(const RushGood& good) const;
    std::vector<RushGood> inOrder() const;  // what is sold out comes last
};

// What the server has told of the activities that it runs: moduleInfo<OperateActivityInfo>()
class OperateActivityInfo {
public:
    // ---- the configuration
    void configure(const ActivityCnfEntry& entry);
    void setStatus(int id, ACTIVITY_STATUS status);
    const OperateActivityRecord* getActivityData(int id) const;
    OperateActivityRecord& getActivityDataById(int id) { return activityData_[id]; }  // made, if it isn't there
    std::vector<const OperateActivityRecord*> getActivityList() const;                // those of the hall

    // ---- what others ask
    int worldBossId() const;  // of the hunt that it has configured, which another feature keeps; 0: none
    bool bHadDoubleInfo(AreaDefine area) const;

    // ---- has it something to take?
    bool checkRedTemplate2(int id) const;  // awards for gold
    bool checkRedTemplate4(int id) const;  // sign-in
    bool checkRedTemplate6(int id) const;  // exchange
    bool checkRedTemplate7() const;        // bargains

    RushGoods rushGoods;

private:
    std::map<int, OperateActivityRecord> activityData_;
};

bool canExchange(const ExchangeGroup& group);  // some are left, and he has all that it takes
