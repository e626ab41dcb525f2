/*
 * Runs the opening week on the client: its window, the pages in it and the icon that leads there.
 * Packet handlers store the server's data in openActivityInfo() and usually dispatch an event, so
 * that pages can read the new state. Small predicates over this data and the configuration decide
 * which pages are open and which have awards. The Feature at the end connects it all to the
 * client. The later hunt and the looping recharge awards share the data, but their pages are in
 * other windows.
 */
#include "config/AwardRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/mount/MountEvents.h"
#include "modules/openActivity/OpenActivityInfo.h"
#include "modules/openActivity/ui/AccPayRewardUI.h"
#include "modules/openActivity/ui/BossRankRewardUI.h"
#include "modules/openActivity/ui/FirstPayGroupUI.h"
#include "modules/openActivity/ui/OpenActivityUI.h"
#include "modules/openActivity/ui/PeopleActiveUI.h"
#include "modules/openActivity/ui/PeopleRushStepRankUI.h"
#include "modules/openActivity/ui/Screens.h"
#include "modules/openActivity/ui/Targets.h"
#include "modules/operateActivity/ActivityHall.h"
#include "modules/operateActivity/OperateActivityInfo.h"

static constexpr int textOpening = 100366, textOfMergedServers = 111204;
static constexpr int textRace = 50412, textGroupBuy = 85004, textPeople = 50403, textWorldBoss = 70522,
                     textFeedback = 6372, textTargets = 50147003;

static constexpr int textNewYearFeedback = 132659;
// The key that registers the festival tab in addPages() must be the one that starts and closes it
// in onSCChargeFeedback().
static constexpr const char* festivalPage = "PAYREWARD";  // awards for recharging; festivals have this page, too

struct OpenActivityPages : TabPages {
    using TabPages::TabPages;
};
TabPages& openActivityPages() {
    return kept<OpenActivityPages>([] { return OpenActivityPages("openserver"); });
}

// ---- the window

std::vector<TabInfo> OpenActivityUI::getTabInfos() {
    std::vector<TabInfo> tabs = openActivityPages().tabs();
    // Without this, links could still open the page of an activity that is over.
    std::erase_if(tabs, [](const TabInfo& tab) { return !tab.hasTab; });
    for (TabInfo& tab : tabs) {  // pages of goals are named after the day's goals
        bool isSteps = tab.key == "stepreward";
        if (!isSteps && tab.key != "completereward") continue;
        // The first goal's name becomes the tab's name; without goals, the tab keeps the general
        // name from addPages(). The two keys compared above must match those given there.
        std::vector<const TargetRow*> targets = openActivityInfo().week().targetsOf(
            master().getCreatePlayerDays(), isSteps ? StepRwardUI_ShowType : CompleteRewardUI_ShowType);
        if (!targets.empty()) tab.name = targets.front()->name;
    }
    setTitle(lang(master().getMergeDays() > 0 ? textOfMergedServers : textOpening));
    return tabs;
}

void OpenActivityUI::addEvents() {
    commonUI().refreshCoinBarUI(*this, {"gold", "bindGold"});
    // A new day can open or end activities and change the goals that name the tabs, so an open
    // window needs a new list.
    listen<Event::PassDay>([this](auto&) { updateTabList(true); });
}

void OpenActivity::showOpenActivity(const std::string& key) {
    // The HUD button and the gain way both come through here, so the gate holds for both.
    if (Gate().func(OPENACTIVITY).checkOrSay()) uiManager().openUI(Screen::OpenActivityUI, key);
}

bool OpenActivity::checkChargeFeedback7Open() { return openActivityInfo().isChargeFeedback7(); }
bool OpenActivity::checkChargeFeedbackLoopHasAward() {
    return openActivityInfo().isChargeFeedBackLoop() && openActivityInfo().hasChargeFeedbackAward();
}

// The window's icon shows during the week after the server's start or merger.
static bool isIconShown() {
    // 0 means no merger. Without the test for more than 0 below, an unmerged server would count as
    // inside the week forever.
    int merged = master().getMergeDays();
    // An old server gets the icon back through the second half: 300 days open fails the first
    // test, but 2 days merged passes the other.
    bool isInside = master().getOpenDays() <= OpenActivity::TotalActivityDays ||
                    (merged > 0 && merged <= OpenActivity::TotalActivityDays);
    return isInside && openActivityPages().hasAnyTab();
}

static void refreshIcon() {  // at the end, removes it and closes the window
    // The icon goes not only after the last day but also when no page is open any more.
    if (isIconShown()) return;
    FuncOpen::notifyFuncStateChange(OPENACTIVITY, false);
    if (!uiManager().isUIOpened(Screen::OpenActivityUI)) return;
    say(texts::activityOver);
    uiManager().closeUI(Screen::OpenActivityUI);
}

// ---- packets

static void onSCUp7dayInfo(const SC_UP_7DAY_INFO& people) {
    // Stored before the event goes out, because the event is empty and listeners read the data
    // from openActivityInfo(). The handlers below keep this order.
    openActivityInfo().people = people;
    eventBus().dispatch(Event::PeopleActiveRefresh{});
}

static void onSCKaifuRankActivityAward(const SC_KAIFU_RANK_ACTIVITY_AWARD& award) {
    // Until this is set, isRaceAwardReady() reports no award.
    openActivityInfo().isRaceAwardTaken = award.isTaken;
    eventBus().dispatch(Event::StepRaceRefresh{});
}

static void onSCKaifuRankAward(const SC_KAIFU_RANK_AWARD&) {
    openActivityInfo().isRaceAwardTaken = true;
    eventBus().dispatch(Event::StepRaceRefresh{});
}

// Removes the server's name in front of the player's.
static void onSCKaifuRankTop(const SC_KAIFU_RANK_TOP& first) {
    SC_KAIFU_RANK_TOP top = first;
    // Cuts up to the first dot only: "S8.Ann.B" becomes "Ann.B", and a name without a dot stays
    // whole.
    if (auto dot = top.name.find('.'); dot != std::string::npos) top.name.erase(0, dot + 1);
    // The event holds a reference to this local copy, so a listener that needs the data later must
    // copy it.
    eventBus().dispatch(Event::StepRaceTop{top});
}

static void onSCActivityList(const SC_ACTIVITY_LIST& list) {
    openActivityInfo().targets = list.list;
    eventBus().dispatch(Event::TargetRefresh{});
}

static void onSCUpdateActivityList(const SC_UPDATE_ACTIVITY_LIST& changes) {
    // Before the full list has come, there is nothing to apply the changes to.
    if (!openActivityInfo().targets) return;
    for (const TargetStatus& change : changes.list) {
        // Replaces known goals and adds none: with goals 3 and 5 in the list, changes for 5 and 9
        // overwrite 5 and skip 9.
        if (auto* known = findIn(*openActivityInfo().targets, change.id, &TargetStatus::id)) *known = change;
    }
    eventBus().dispatch(Event::TargetRefresh{});
}

static void onSCGo7dayInfo(const SC_GO_7DAY_INFO& groupBuy) {
    openActivityInfo().groupBuy = groupBuy;
    eventBus().dispatch(Event::GroupBuyRefresh{});
}

static void onSCKillWorldbossinfo(const SC_KILL_WORLDBOSSINFO& kills) {
    BossHunt& hunt = openActivityInfo().hunt;
    hunt.endTime = kills.activityEndTime;
    hunt.killNum = kills.killNum;
    hunt.steps = kills.awardList;
    // This hunt's awards come from the configuration, while the later hunt gets them in its
    // packet.
    hunt.firstGuildAward = conf::awardsOf(conf::guild_boss_rank_config().at(1).award_id);
    // A repeated packet writes the same keys again, so the map needs no clearing here.
    for (const BossKillRow& row : conf::guild_boss_progress_config().rows()) {
        hunt.stepAwards[row.kill] = conf::awardsOf(row.award_id);
    }
    eventBus().dispatch(Event::BossKillRefresh{});
}

static void onSCGetKillbossAward(const SC_GET_KILLBOSS_AWARD& award) {
    // Marks the step locally, so its award stops counting as ready without another full packet
    // about the hunt.
    openActivityInfo().hunt.take(award.killNum);
    eventBus().dispatch(Event::BossKillRefresh{});
}

static void onSCGetKillbossRank(const SC_GET_KILLBOSS_RANK& ranking) { openActivityInfo().hunt.ranks = ranking; }

static void onSCOperaKillWorldbossinfo(const SC_OPERA_KILL_WORLDBOSSINFO& kills) {
    auto& activities = operateActivityInfo();
    if (activities.bossHuntId() == 0) return;
    activities.noteData(activities.bossHuntId());
    // A BossHunt of its own keeps this data from overwriting the opening week's. Both hunts
    // dispatch the same event, so a listener must read the one it shows.
    BossHunt& hunt = openActivityInfo().laterHunt;
    hunt.endTime = kills.actEndTime;
    hunt.killNum = kills.killCnt;
    hunt.steps = kills.stateList;
    hunt.firstGuildAward = kills.firstAward;
    // These steps come with the packet and can differ from the previous ones. Without clearing,
    // kill numbers that are gone would keep their awards.
    hunt.stepAwards.clear();
    for (const HuntAward& award : kills.proAwards) hunt.stepAwards[award.cond_num] = award.items;
    eventBus().dispatch(Event::BossKillRefresh{});
}

static void onSCOperaGetKillbossAward(const SC_OPERA_GET_KILLBOSS_AWARD& award) {
    openActivityInfo().laterHunt.take(award.needKillNum);
    eventBus().dispatch(Event::BossKillRefresh{});
}

static void onSCOperaGetKillbossRank(const SC_OPERA_GET_KILLBOSS_RANK& ranking) {
    // Repacked because BossHunt holds the ranks of both hunts in the opening week's packet type.
    openActivityInfo().laterHunt.ranks = SC_GET_KILLBOSS_RANK{ranking.rankList, ranking.selfRank};
    eventBus().dispatch(Event::BossKillRefresh{});
}

static void onSCChargeFeedback(const SC_CHARGE_FEEDBACK& feedback) {
    openActivityInfo().chargeFeedback = feedback;
    // Tests the id stored just above, so the assignment has to come first.
    if (openActivityInfo().isChargeFeedBackLoop()) festivals().start(festivalPage, feedback.id);
    else festivals().closeFestivalActivity(festivalPage);
    eventBus().dispatch(Event::ChargeFeedbackRefresh{});
}

// ---- the pages

static bool isInWeek() { return OpenActivityInfo::getOpenOrMergeDay() <= OpenActivity::TotalActivityDays; }

static bool isRaceOn() {
    return isInWeek() && openActivityInfo().week().race(openActivityInfo().getOpenOrMergeDay()) &&
           !master().isClosedEntry(ENTRY_OPEN_RANKING);
}

// reset() empties the goals, so the page stays hidden until onSCActivityList() brings a list that
// isn't empty.
static bool hasTargets() { return openActivityInfo().targets && !openActivityInfo().targets->empty(); }

static bool isGroupBuyOn() {
    return openActivityInfo().groupBuy && isInWeek() && !master().isClosedEntry(ENTRY_ACT_FIRST_CHATGE);
}
static bool hasGroupBuyAward() {
    return openActivityInfo().groupBuy &&
           contains(openActivityInfo().groupBuy->getInfo, REWARD_STATE_GET, &RewardStatus::status);
}

static bool hasLaterTargets() {
    // True only for an unmerged server in its first week. One that is 3 days old but already
    // merged isn't new here, so it can have these goals.
    bool isNew = master().getOpenDays() <= OpenActivity::TotalActivityDays && master().getMergeDays() == 0;
    return !isNew &&
           !openActivityInfo().week().targetsOf(openActivityInfo().getOpenOrMergeDay(), StepRwardUI_ShowType).empty() &&
           !master().isClosedEntry(ENTRY_WELFARE_OPEN_ADVANCE);
}

static bool isPeopleOn() {
    return isInWeek() && openActivityInfo().week().stagesOf(openActivityInfo().getOpenOrMergeDay()) &&
           !master().isClosedEntry(ENTRY_OPEN_UP_7DAY);
}

// The hunt's own end time decides, not isInWeek().
static bool isHuntOn() { return openActivityInfo().hunt.isOn() && !master().isClosedEntry(ENTRY_WORLD_BOSS_ACTIVITY); }

static void addPages() {
    TabPages& pages = openActivityPages();
    // The mount events are needed because the award depends on the mount's step as well as on the
    // race's packets.
    pages.add<Event::StepRaceRefresh, Event::MountUIStepChange, Event::MountUIRefresh, Event::PassDay>(
        {.key = "peopleRushStepRank",
         .order = 1,
         .name = textRace,
         .page = pageKind<PeopleRushStepRankUI>("openactivity/PeopleRushStepRankUISkin"),
         .isOpen = isRaceOn,
         .hasAward = [] { return openActivityInfo().isRaceAwardReady(); }});
    pages.add<Event::TargetRefresh>(
        {.key = "completereward",
         .order = 2,
         .name = textTargets,
         .page = pageKind<CompleteRewardUI>("openactivity/StepRewardUISkin"),
         .isOpen = hasTargets,
         .hasAward = [] { return openActivityInfo().isTargetReady(CompleteRewardUI_ShowType); }});
    pages.add<Event::GroupBuyRefresh>({.key = "firstPayGroup",
                                       .order = 3,
                                       .name = textGroupBuy,
                                       .page = pageKind<FirstPayGroupUI>("openactivity/FirstPayGroupUISkin"),
                                       .isOpen = isGroupBuyOn,
                                       .hasAward = hasGroupBuyAward});
    // Both goal pages get the same event and general name, as their goals come in one list. The
    // show type separates them, and getTabInfos() renames them.
    pages.add<Event::TargetRefresh>(
        {.key = "stepreward",
         .order = 4,
         .name = textTargets,
         .page = pageKind<StepRewardUI>("openactivity/StepRewardUISkin"),
         .isOpen = hasLaterTargets,
         .hasAward = [] { return openActivityInfo().isTargetReady(StepRwardUI_ShowType); }});
    pages.add<Event::PeopleActiveRefresh>({.key = "peopleActive",
                                           .order = 5,
                                           .name = textPeople,
                                           .page = pageKind<PeopleActiveUI>("openactivity/StepRewardUISkin"),
                                           .isOpen = isPeopleOn,
                                           .hasAward = [] { return openActivityInfo().isPeopleAwardReady(); }});
    pages.add<Event::BossKillRefresh>({.key = "bossRankReward",
                                       .order = 6,
                                       .name = textWorldBoss,
                                       .page = pageKind<BossRankRewardUI>("openactivity/BossRankRewardUISkin"),
                                       .isOpen = isHuntOn,
                                       .hasAward = [] { return openActivityInfo().hunt.hasAward(); }});
    // The feedback's id decides between this page and AccPayLoopUI; some ids open both.
    pages.add<Event::ChargeFeedbackRefresh>({.key = "accPayReward",
                                             .order = 7,
                                             .name = textFeedback,
                                             .page = pageKind<AccPayRewardUI>("openactivity/AccPayRewardUISkin"),
                                             .isOpen = OpenActivity::checkChargeFeedback7Open,
                                             .hasAward = [] { return openActivityInfo().hasChargeFeedbackAward(); }});
    // No isOpen is given here: onSCChargeFeedback() starts and closes this festival page.
    festivalTabs().add<Event::ChargeFeedbackRefresh>(
        {.key = festivalPage,
         .order = 6,
         .name = textFeedback,
         .newYearName = textNewYearFeedback,
         .page = pageKind<AccPayLoopUI>("festivalActivity/FestivalPayRewardUISkin"),
         .hasAward = OpenActivity::checkChargeFeedbackLoopHasAward});
}

// Activities that continue after the opening week have their pages in the hall of activities.
static std::vector<TabInfo> laterTabs() {
    std::vector<TabInfo> list;
    // Uses the same page class as the festival tab, but with the layout of the opening week's
    // page.
    if (openActivityInfo().isChargeFeedBackLoop()) {
        list.push_back({.key = "payFeedback",
                        .name = lang(textFeedback),
                        .page = pageKind<AccPayLoopUI>("openactivity/AccPayRewardUISkin"),
                        .isRed = OpenActivity::checkChargeFeedbackLoopHasAward});
    }
    return list;
}

// client.on() gets nothing but the handler, so the handler's parameter type tells which packet it
// is for. A new handler has no effect until it is added here.
static const Feature openActivity("openActivity", [](Client& client) {
    client.on(onSCUp7dayInfo);
    client.on(onSCKaifuRankActivityAward);
    client.on(onSCKaifuRankAward);
    client.on(onSCKaifuRankTop);
    client.on(onSCActivityList);
    client.on(onSCUpdateActivityList);
    client.on(onSCGo7dayInfo);
    client.on(onSCKillWorldbossinfo);
    client.on(onSCGetKillbossAward);
    client.on(onSCGetKillbossRank);
    client.on(onSCOperaKillWorldbossinfo);
    client.on(onSCOperaGetKillbossAward);
    client.on(onSCOperaGetKillbossRank);
    client.on(onSCChargeFeedback);
    client.network.ignore("SC_ACTIVITY_AWARD_SUCCESS");  // the changed list says the same
    client.network.ignore("SC_GET_CHARGE_FEEDBACK_AWARD");
    client.uiManager.add<OpenActivityUI>(Screen::OpenActivityUI, {.layout = FrameOfOpenActivity::layout}, "");
    client.uiManager.add<SubBossRankListUI>(
        Screen::SubBossRankListUI, {.layout = "openactivity/SubBossRankListUISkin"},
        {.rankList = {{"流云山庄", "云中君", 1234567, 12}, {"听雨楼", "江上客", 987654, 7}},
         .selfRank = {GuildId(1), 2, "听雨楼", "江上客", 987654, 7}});
    addPages();
    // Passes the function, not its result, so the tabs can be worked out anew when the feedback
    // changes.
    activityHall().add<Event::BossKillRefresh, Event::ChargeFeedbackRefresh, Event::PassDay>(laterTabs);
    constexpr int huntTemplate = 10;
    // The argument is ignored because there is a single laterHunt, whichever activity asks.
    activityHall().addTemplate(huntTemplate, {pageKind<OperateWorldBossUI>("openactivity/BossRankRewardUISkin"),
                                              [](int) { return openActivityInfo().laterHunt.hasAward(); }});

    // refreshIcon() uses the same test to close the function, so opening and closing can't
    // disagree.
    funcConditions().openWhile(OPENACTIVITY, isIconShown);
    client.hear<Event::PassDay>([](const Event::PassDay&) { refreshIcon(); });
    client.hear<Event::NotifyNewFuncOpen>([](const Event::NotifyNewFuncOpen&) { refreshIcon(); });
    constexpr int textMerged = 50147011;
    auto whenMerged = [](const std::string& other) { return master().getMergeDays() > 0 ? other : ""; };
    // The lambdas capture by value because whenMerged is a local of this set-up function and is
    // gone by the time the button asks for its icon. They read the merge days at each call, so the
    // answer can change later.
    hud().addButton(FUNCBTNDEFINE::OPENSERVER, {.open = [] { OpenActivity::showOpenActivity(); }, .icon = [=] {
        return whenMerged("BattleUI.btn_merge");
    }, .caption = [=] { return whenMerged(lang(textMerged)); }});
    constexpr int openActivityWay = 72;
    gainWays().add(openActivityWay, [](int) { OpenActivity::showOpenActivity(); });
});
