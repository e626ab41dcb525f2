// What the server tells of its activities, and the pages with which the hall shows them.

#include "core/Client.h"
#include "core/Feature.h"
#include "core/frames/TabFrame.h"
#include "core/ui/Helpers.h"
#include "modules/bag/Bag.h"
#include "modules/operateActivity/ActivityHall.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/operateActivity/OperateActivityInfo.h"

static OperateActivityInfo& info() { return moduleInfo<OperateActivityInfo>(); }

static void tellRedState() { eventBus().dispatch(Event::OperateActivityRedState{}); }

// ---- all of them

static void onSCAdminActivityCnf(const SC_ADMIN_ACTIVITY_CNF& packet) {
    for (const ActivityCnfEntry& entry : packet.activity_cnf) {
        if (entry.activity_type != ACTIVITY_TYPE::DAILYLOTTERY) info().configure(entry);
    }
    eventBus().dispatch(Event::OperateActivityCnfUpdate{packet.activity_cnf});
}

static void onSCAdminActivityStatusUpdate(const SC_ADMIN_ACTIVITY_STATUS_UPDATE& update) {
    info().setStatus(update.activityId, update.status);
    eventBus().dispatch(Event::OperateActivityStateUpdate{update.activityId, update.status});
}

// The record of the activity that a packet with data is about. It may come before the configuration.
template <class Packet> static OperateActivityRecord& dataOf(const Packet& packet) {
    OperateActivityRecord& record = info().getActivityDataById(packet.activityId);
    record.hasData = true;
    return record;
}

// ---- awards for gold

static void onSCAdminActivity2(const SC_ADMIN_ACTIVITY_2& packet) {
    OperateActivityRecord& record = dataOf(packet);
    record.parm = packet.parm;
    record.awardList = packet.awardList;
    eventBus().dispatch(Event::OperateActivity2AwardState{packet.activityId});
    tellRedState();
}

static void setTierStates(int activity, const std::vector<RewardStatus>& states) {
    if (!info().getActivityData(activity)) return;
    for (AwardTier& tier : info().getActivityDataById(activity).awardList) {
        auto told = std::ranges::find(states, tier.id, &RewardStatus::id);
        if (told != states.end()) tier.status = told->status;
    }
    eventBus().dispatch(Event::OperateActivity2AwardState{activity});
    tellRedState();
}

static void onSCGetAward(const SC_GET_AWARD& taken) {
    setTierStates(taken.activityId, {{taken.awardId, REWARD_STATE_GOT}});
}
static void onSCUpdateAwardStatus(const SC_UPDATE_AWARD_STATUS& update) {
    setTierStates(update.activityId, update.list);
}

static void onSCUpdateActivity2Gold(const SC_UPDATE_ACTIVITY_2_GOLD& update) {
    if (!info().getActivityData(update.activityId)) return;
    info().getActivityDataById(update.activityId).parm = update.parm;
    eventBus().dispatch(Event::OperateActivity2AwardState{update.activityId});
}

// ---- double rewards

static void onSCDoubleActivityCfg(const SC_DOUBLE_ACTIVITY_CFG& packet) {
    std::vector<DoubleActivityRecord>& list = dataOf(packet).double_cfg_list = packet.list;
    std::int64_t now = gameClock().getServerTime().seconds;
    std::erase_if(list, [now](const DoubleActivityRecord& entry) { return entry.list_time_end <= now; });
    std::ranges::sort(list, {}, [](const DoubleActivityRecord& entry) {
        return std::pair(entry.list_time_start, entry.index);
    });
    eventBus().dispatch(Event::OperateActivityDoubleUpdate{});
}

static void onSCDoubleActivityUpdate(const SC_DOUBLE_ACTIVITY_UPDATE& packet) {
    info().getActivityDataById(packet.activityId).double_activity_list = packet.list;
    eventBus().dispatch(Event::OperateActivityDoubleUpdate{});
    eventBus().dispatch(Event::ActivityDoubleRefreshEvent{});
}

// ---- sign-in

static void onSCSignInActivityCfg(const SC_SIGN_IN_ACTIVITY_CFG& packet) {
    OperateActivityRecord& record = dataOf(packet);
    record.activity_data = packet.list;
    std::ranges::stable_sort(record.activity_data, {}, &SignInDay::index);
    record.sign_in_day = packet.sign_in_day;
    record.today_id = packet.today_id;
    info().signInId = packet.activityId;
    tellRedState();
    eventBus().dispatch(Event::OperateActivitySignInUpdate{packet.activityId});
}

static void onSCSignInGetReward(const SC_SIGN_IN_GET_REWARD& answer) {
    if (answer.result != 0) {
        return commonUI().showCenterMsg("network,error! result = " + std::to_string(answer.result));
    }
    const OperateActivityRecord* known = info().getActivityData(answer.activityId);
    if (!known || !known->signInDay(answer.place)) return;
    OperateActivityRecord& record = info().getActivityDataById(answer.activityId);
    record.activity_data[std::size_t(answer.place - 1)].state = answer.state;
    eventBus().dispatch(Event::OperateActivitySignInUpdate{answer.activityId});
    tellRedState();
}

// ---- drops and exchanges

static void onSCAdminActivity5(const SC_ADMIN_ACTIVITY_5& packet) {
    OperateActivityRecord& record = dataOf(packet);
    record.dropItems = packet.dropItems;
    record.areas = packet.areas;
    tellRedState();
}

static void onSCAdminActivity6(const SC_ADMIN_ACTIVITY_6& packet) {
    dataOf(packet).itemGroup = packet.itemGroup;
    info().exchangeId = packet.activityId;
    tellRedState();
    eventBus().dispatch(Event::OperateActivityUpdateRemainTimes{packet.activityId});
}

static void onSCExchangeActivity6(const SC_EXCHANGE_ACTIVITY_6& update) {
    if (!info().getActivityData(update.activityId)) return;
    for (ExchangeGroup& group : info().getActivityDataById(update.activityId).itemGroup) {
        auto told = std::ranges::find(update.list, group.target.itemTId, &ExchangesLeft::targetItemTId);
        if (told != update.list.end()) group.remainTimes = told->remainTimes;
    }
    eventBus().dispatch(Event::OperateActivityUpdateRemainTimes{update.activityId});
    tellRedState();
}

// ---- bargains

static void tellRushGoods() {
    eventBus().dispatch(Event::OperateActivityDailyBuyUpdate{});
    tellRedState();
}

static void onSCRushGoodsList(const SC_RUSH_GOODS_LIST& packet) {
    info().rushGoods.list = packet.list;
    tellRushGoods();
}

static void onSCRushGoodsInfo(const SC_RUSH_GOODS_INFO& packet) {
    info().rushGoods.myList = packet.list;
    tellRushGoods();
}

static void onSCRushGoods(const SC_RUSH_GOODS& packet) {
    std::vector<RushBought>& mine = info().rushGoods.myList;
    std::erase_if(mine, [&](const RushBought& bought) { return bought.id == packet.id; });
    mine.push_back({packet.id, packet.num});
    tellRushGoods();
}

// ---- the hall

static std::vector<TabInfo> serverActivities() {
    std::vector<TabInfo> tabs;
    for (const OperateActivityRecord* record : info().getActivityList()) {
        tabs.push_back({.key = std::to_string(record->cnf.id), .name = record->cnf.name, .argument = record->cnf.id});
    }
    return tabs;
}

static const Feature operateActivity("operateActivity", [](Client& client) {
    client.on(onSCAdminActivityCnf);
    client.on(onSCAdminActivityStatusUpdate);
    client.on(onSCAdminActivity2);
    client.on(onSCGetAward);
    client.on(onSCUpdateAwardStatus);
    client.on(onSCUpdateActivity2Gold);
    client.on(onSCDoubleActivityCfg);
    client.on(onSCDoubleActivityUpdate);
    client.on(onSCSignInActivityCfg);
    client.on(onSCSignInGetReward);
    client.on(onSCAdminActivity5);
    client.on(onSCAdminActivity6);
    client.on(onSCExchangeActivity6);
    client.on(onSCRushGoodsList);
    client.on(onSCRushGoodsInfo);
    client.on(onSCRushGoods);
    activityHall().add<Event::OperateActivityStateUpdate, Event::OperateActivityCnfUpdate,
                       Event::OperateActivityRedState, Event::OperateActivityDoubleUpdate>(serverActivities);
    badges().refreshOn<Event::BagRefresh>(ActivityHall::badge);
});
