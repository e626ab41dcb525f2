/*
 * Stores the server's activity packets in operateActivityInfo() and dispatches events that make
 * pages, tabs and red dots read the store again. Handlers write first and dispatch afterwards,
 * since listeners see only what is already stored. An activity's configuration and its data come
 * in separate packets, in either order, and meet in one record found by the activity's id. The
 * last part offers these records to the hall as tabs, ties template numbers to pages, adds the
 * festival tabs and registers all handlers.
 */
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/frames/TabFrame.h"
#include "core/ui/Helpers.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "modules/operateActivity/ActivityHall.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/operateActivity/OperateActivityInfo.h"
#include "modules/operateActivity/ui/TempletUI2.h"
#include "modules/operateActivity/ui/TempletUI3.h"
#include "modules/operateActivity/ui/TempletUI4.h"
#include "modules/operateActivity/ui/TempletUI5.h"
#include "modules/operateActivity/ui/TempletUI6.h"
#include "modules/operateActivity/ui/TempletUI7.h"

// The hall's list and the festival tabs are registered for this event, so one dispatch reaches
// both.
static void tellRedState() { eventBus().dispatch(Event::OperateActivityRedState{}); }

// ---- all activities

static void onSCAdminActivityCnf(const SC_ADMIN_ACTIVITY_CNF& packet) {
    for (const ActivityCnfEntry& entry : packet.activity_cnf) {
        // Daily lotteries are not configured here, though the event below still carries their
        // entries.
        if (entry.activity_type != ACTIVITY_TYPE::DAILYLOTTERY) operateActivityInfo().configure(entry);
        if (entry.activity_type == ACTIVITY_TYPE::YANHUA) festivals().start("YANHUA", entry.id, entry.end_time);
        // From here on only closed entries matter: the end of a login or exchange activity also
        // ends its festival tab.
        if (entry.status != ACTIVITY_STATUS_CLOSE) continue;
        if (entry.activity_type == ACTIVITY_TYPE::SPECIAL_LOGIN_AWARD) festivals().closeFestivalActivity("LOGINGAME");
        if (entry.activity_type == ACTIVITY_TYPE::SPECIAL_CONVERT) festivals().closeFestivalActivity("EXCHANGE");
    }
    // One event after the loop, so that listeners find the whole packet stored.
    eventBus().dispatch(Event::OperateActivityCnfUpdate{packet.activity_cnf});
}

static void onSCAdminActivityStatusUpdate(const SC_ADMIN_ACTIVITY_STATUS_UPDATE& update) {
    operateActivityInfo().setStatus(update.activityId, update.status);
    // This packet carries no activity type, so the festival is found by its id.
    if (update.status == ACTIVITY_STATUS_CLOSE) festivals().closeById(update.activityId);
    eventBus().dispatch(Event::OperateActivityStateUpdate{update.activityId, update.status});
}

// The packet's data may arrive before the configuration.
template <class Packet> static OperateActivityRecord& dataOf(const Packet& packet) {
    OperateActivityRecord& record = operateActivityInfo().getActivityDataById(packet.activityId);
    // Marks that the data has come, whether or not the configuration has.
    record.hasData = true;
    return record;
}

// ---- awards for recharged or spent gold

static void onSCAdminActivity2(const SC_ADMIN_ACTIVITY_2& packet) {
    OperateActivityRecord& record = dataOf(packet);
    record.parm = packet.parm;
    record.awardList = packet.awardList;
    // Two events, because the parts also change separately later: a gold update sends only
    // ChargeOrConsume, a change of tiers only the award state and the red state.
    eventBus().dispatch(Event::ChargeOrConsume{packet.activityId});
    eventBus().dispatch(Event::OperateActivity2AwardState{packet.activityId});
    tellRedState();
}

static void setTierStates(int activity, const std::vector<RewardStatus>& states) {
    // An update for an unknown activity is dropped.
    if (!operateActivityInfo().getActivityData(activity)) return;
    for (AwardTier& tier : operateActivityInfo().getActivityDataById(activity).awardList) {
        // Tiers are matched by id. Those that the update doesn't mention keep their status, and
        // ids without a tier are ignored.
        if (auto* found = findIn(states, tier.id, &RewardStatus::id)) tier.status = found->status;
    }
    eventBus().dispatch(Event::OperateActivity2AwardState{activity});
    tellRedState();
}

static void onSCGetAward(const SC_GET_AWARD& taken) {
    // A confirmed claim is handled as an update with a single tier.
    setTierStates(taken.activityId, {{taken.awardId, REWARD_STATE_GOT}});
}
static void onSCUpdateAwardStatus(const SC_UPDATE_AWARD_STATUS& update) {
    setTierStates(update.activityId, update.list);
}

static void onSCUpdateActivity2Gold(const SC_UPDATE_ACTIVITY_2_GOLD& update) {
    if (!operateActivityInfo().getActivityData(update.activityId)) return;
    // Only the amount changes here; the states of the tiers come through setTierStates.
    operateActivityInfo().getActivityDataById(update.activityId).parm = update.parm;
    eventBus().dispatch(Event::ChargeOrConsume{update.activityId});
}

// ---- double rewards

static void onSCDoubleActivityCfg(const SC_DOUBLE_ACTIVITY_CFG& packet) {
    // The reference is to the record's own list, so the clamping, filtering and sorting below
    // change what is stored.
    std::vector<DoubleActivityRecord>& list = dataOf(packet).double_cfg_list = packet.list;
    for (DoubleActivityRecord& entry : list) {
        // Times are clamped first because the filter and the sort below compare them.
        entry.list_time_start = Time::clampedTime(entry.list_time_start);
        entry.list_time_end = Time::clampedTime(entry.list_time_end);
    }
    std::int64_t now = gameClock().getServerTime().seconds;
    // An entry ends at its end time, not after it: when now is 1000, one ending at 1000 is removed
    // and one ending at 1001 stays.
    std::erase_if(list, [now](const DoubleActivityRecord& entry) { return entry.list_time_end <= now; });
    // Sorted by start, then by index: (200, 1), (100, 2), (100, 1) becomes (100, 1), (100, 2),
    // (200, 1).
    std::ranges::sort(list, {},
                      [](const DoubleActivityRecord& entry) { return std::pair(entry.list_time_start, entry.index); });
    eventBus().dispatch(Event::OperateActivityDoubleUpdate{});
}

static void onSCDoubleActivityUpdate(const SC_DOUBLE_ACTIVITY_UPDATE& packet) {
    // This replaces the activity's second list and leaves the configured periods alone. Unlike
    // dataOf, it doesn't set hasData.
    operateActivityInfo().getActivityDataById(packet.activityId).double_activity_list = packet.list;
    eventBus().dispatch(Event::OperateActivityDoubleUpdate{});
    eventBus().dispatch(Event::ActivityDoubleRefreshEvent{});
}

// ---- sign-in

static void onSCSignInActivityCfg(const SC_SIGN_IN_ACTIVITY_CFG& packet) {
    OperateActivityRecord& record = dataOf(packet);
    record.activity_data = packet.list;
    // onSCSignInGetReward uses a day's place as an index into this list, so the order by index has
    // to be kept.
    std::ranges::stable_sort(record.activity_data, {}, &SignInDay::index);
    record.sign_in_day = packet.sign_in_day;
    record.today_id = packet.today_id;
    // The festival has to know the activity's id before the events go out, since the LOGINGAME
    // tab's award check asks for it.
    festivals().start("LOGINGAME", packet.activityId);
    tellRedState();
    eventBus().dispatch(Event::OperateActivitySignInUpdate{packet.activityId});
}

static void onSCSignInGetReward(const SC_SIGN_IN_GET_REWARD& answer) {
    constexpr int textIsOver = 89103, textNotNow = 13135;
    const OperateActivityRecord* known = operateActivityInfo().getActivityData(answer.activityId);
    if (answer.result != Refused::no) {
        // A refusal is explained by the clock: an unknown activity, or one whose end time is now
        // or earlier, is over; otherwise the award just can't be taken yet or any more.
        bool isOver = !known || known->cnf.end_time <= gameClock().getServerTime().seconds;
        return refuse(isOver ? textIsOver : textNotNow);
    }
    // This check has to precede the indexing below. Places count from 1, so place 3 is element 2.
    if (!known || !known->signInDay(answer.place)) return;
    OperateActivityRecord& record = operateActivityInfo().getActivityDataById(answer.activityId);
    record.activity_data[std::size_t(answer.place - 1)].state = answer.state;
    eventBus().dispatch(Event::OperateActivitySignInUpdate{answer.activityId});
    tellRedState();
}

// ---- drops and exchanges

static void onSCAdminActivity5(const SC_ADMIN_ACTIVITY_5& packet) {
    OperateActivityRecord& record = dataOf(packet);
    record.dropItems = packet.dropItems;
    record.areas = packet.areas;
    // Template 5 has no award check and thus no red dot, but this event also makes the hall list
    // its tabs again.
    tellRedState();
}

static void onSCAdminActivity6(const SC_ADMIN_ACTIVITY_6& packet) {
    dataOf(packet).itemGroup = packet.itemGroup;
    // As with the sign-in, the EXCHANGE tab's award check needs this id, so it is set before the
    // events.
    festivals().start("EXCHANGE", packet.activityId);
    tellRedState();
    eventBus().dispatch(Event::OperateActivityUpdateRemainTimes{packet.activityId});
}

static void onSCExchangeActivity6(const SC_EXCHANGE_ACTIVITY_6& update) {
    if (!operateActivityInfo().getActivityData(update.activityId)) return;
    for (ExchangeGroup& group : operateActivityInfo().getActivityDataById(update.activityId).itemGroup) {
        // Groups are matched by their target item, so two groups with the same target get the same
        // count. Groups that the update leaves out keep theirs.
        auto* found = findIn(update.list, group.target.itemTId, &ExchangesLeft::targetItemTId);
        if (found) group.remainTimes = found->remainTimes;
    }
    eventBus().dispatch(Event::OperateActivityUpdateRemainTimes{update.activityId});
    tellRedState();
}

// ---- bargains

static void tellRushGoods() {
    // The bargains tab is registered for this event, so a list that becomes empty or filled
    // removes or adds the tab.
    eventBus().dispatch(Event::OperateActivityDailyBuyUpdate{});
    tellRedState();
}

static void onSCRushGoodsList(const SC_RUSH_GOODS_LIST& packet) {
    // The goods on sale and the player's own purchases come in separate packets, and each replaces
    // only its own list.
    operateActivityInfo().rushGoods.list = packet.list;
    tellRushGoods();
}

static void onSCRushGoodsInfo(const SC_RUSH_GOODS_INFO& packet) {
    operateActivityInfo().rushGoods.myList = packet.list;
    tellRushGoods();
}

static void sayBought(const RushGood& good) {
    constexpr int textBought = 907;
    const ItemRow* item = conf::item_data().find(good.item_id);
    // Without a configured item there is no name to show; the purchase itself has already been
    // recorded.
    if (!item) return;
    Color color = qualityOf(Item::getItemColor(good.item_id, good.step, good.streng_lv)).color;
    // With a min_num of 5 the text reads as the item's name followed by "×5", in the colour of its
    // quality.
    say(textBought, getColorTxt(color, item->name + "×" + std::to_string(good.min_num)));
}

static void onSCRushGoods(const SC_RUSH_GOODS& packet) {
    std::vector<RushBought>& mine = operateActivityInfo().rushGoods.myList;
    // The number in the packet replaces the old one instead of adding to it: 2 bought before and a
    // packet with 3 leave 3. Removing the old entry first keeps one entry for each id.
    std::erase_if(mine, [&](const RushBought& bought) { return bought.id == packet.id; });
    mine.push_back({packet.id, packet.num});
    if (auto* good = findIn(operateActivityInfo().rushGoods.list, packet.id, &RushGood::id)) sayBought(*good);
    tellRushGoods();
}

// ---- the hall

static void addTemplates() {
    // Templates without a check of their own get one that is false, so their tabs show no red dot.
    // The number becomes a string key, which must equal the ui_template in an activity's
    // configuration.
    auto add = [](int number, PageKind page, Call<bool(int)> hasAward = [](int) { return false; }) {
        activityHall().addTemplate(number, {std::move(page), std::move(hasAward)});
    };
    add(2, pageKind<TempletUI2>("operateActivity/TempletUI2Skin"),
        [](int id) { return operateActivityInfo().checkRedTemplate2(id); });
    add(3, pageKind<TempletUI3>("operateActivity/TempletUI3Skin"));
    add(4, pageKind<TempletUI4>("operateActivity/TempletUI4Skin"),
        [](int id) { return operateActivityInfo().checkRedTemplate4(id); });
    add(5, pageKind<TempletUI5>("operateActivity/TempletUI5Skin"));
    add(6, pageKind<TempletUI6>("operateActivity/TempletUI6Skin"),
        [](int id) { return operateActivityInfo().checkRedTemplate6(id); });
}

// An activity with an unknown template keeps its tab, with an empty page.
static std::vector<TabInfo> serverActivities() {
    std::vector<TabInfo> tabs;
    for (const OperateActivityRecord* record : operateActivityInfo().getActivityList()) {
        const ActivityTemplate* look = activityHall().findTemplate(record->uiDesc.ui_template);
        int id = record->cnf.id;
        tabs.push_back({.key = std::to_string(id),
                        .name = record->cnf.name,
                        .page = look ? look->page : PageKind(),
                        .isRed = [id, look] { return look && look->hasAward(id); },
                        .argument = id});
    }
    return tabs;
}

static std::vector<TabInfo> bargains() {
    constexpr int RUSH_GOOD_DAY = 8, textBargains = 86001;
    // The tab needs goods on sale, an open entry and the eighth open day: on day 7 it is hidden,
    // on day 8 it appears. The goods, the entry and the day can each change during play, hence the
    // three events with which this list is registered.
    bool isOn = !operateActivityInfo().rushGoods.list.empty() && master().getOpenDays() >= RUSH_GOOD_DAY &&
                !master().isClosedEntry(ENTRY_RUSH_GOOD);
    if (!isOn) return {};
    // This key is not a number, so a state change of a server activity can't be mistaken for one
    // of this page.
    return {{.key = "rushGoods",
             .name = lang(textBargains),
             .page = pageKind<TempletUI7>("operateActivity/TempletUI7Skin"),
             .isRed = [] { return operateActivityInfo().checkRedTemplate7(); }}};
}

// ---- the festival's window

static void addFestivalTabs() {
    // The tab uses the same award check as template 4, with the id of the activity that started
    // the festival.
    festivalTabs().add<Event::OperateActivitySignInUpdate, Event::OperateActivityRedState>(
        {.key = "LOGINGAME",
         .order = 1,
         .name = 132661,
         .page = pageKind<FestivalOnlineUI>("festivalActivity/FestivalOnlineUISkin"),
         .hasAward = [] { return operateActivityInfo().checkRedTemplate4(festivals().activityId("LOGINGAME")); }});
    // The exchange tab also listens to the bag, besides the remaining times and the red state.
    festivalTabs().add<Event::OperateActivityUpdateRemainTimes, Event::OperateActivityRedState, Event::BagRefresh>(
        {.key = "EXCHANGE",
         .order = 7,
         .name = 132662,
         .page = pageKind<FestivalExchangeUI>("festivalActivity/FestivalExchangeUISkin"),
         .hasAward = [] { return operateActivityInfo().checkRedTemplate6(festivals().activityId("EXCHANGE")); }});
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
    // These events cover a change of status, configuration, awards and double periods, so the
    // handlers above needn't call the hall themselves.
    activityHall()
        .add<Event::OperateActivityStateUpdate, Event::OperateActivityCnfUpdate, Event::OperateActivityRedState,
             Event::OperateActivityDoubleUpdate>(serverActivities);
    activityHall().add<Event::OperateActivityDailyBuyUpdate, Event::ClosedEntryUpdate, Event::PassDay>(bargains);
    addTemplates();
    addFestivalTabs();
    // A bag change only refreshes the badge on the hall's button. If BagRefresh were listed with
    // serverActivities above, each change would also dispatch OperateActivityListChange and update
    // the open window's tabs.
    badges().refreshOn<Event::BagRefresh>(ActivityHall::badge);
});
