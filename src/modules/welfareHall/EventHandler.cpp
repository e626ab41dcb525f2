/*
 * Connects the welfare hall to the client: it receives the server's packets, stores their content
 * in welfareInfo() and tells the pages through events. addPages() registers the hall's own pages
 * in welfarePages(), with the conditions under which they are open or have an award, and the
 * functions that open the hall look there first. Most handlers follow one order, storing first and
 * dispatching second, so that listeners read the new state. What changes with time alone is
 * checked by onSecond(). The Feature at the end ties together the handlers, the pages, the screen,
 * the buttons and the ways to gain items.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/PopUps.h"
#include "core/ui/SayCode.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "modules/welfareHall/ui/CdkeyUI.h"
#include "modules/welfareHall/ui/GameNoticeUI.h"
#include "modules/welfareHall/ui/HandOutReadout.h"
#include "modules/welfareHall/ui/OrangeEquipExchange.h"
#include "modules/welfareHall/ui/ResFindBackUI.h"
#include "modules/welfareHall/ui/WelfareHallUI.h"
#include "modules/welfareHall/ui/WelfareOnlineUI.h"
#include "modules/welfareHall/ui/WelfarePowerGiveOutUI.h"
#include "modules/welfareHall/ui/WelfareSignInUI.h"

static constexpr const char* hallBadge = "welfare";  // the badge of the button on the main screen

TabPages& welfarePages() {
    return kept<TabPages>([] { return TabPages(hallBadge); });
}

void WelfareHall::openWelfareHallUI(const std::string& pageName) {
    // A closed hall is passed over silently, while a closed page inside an open hall gets a
    // message.
    if (!FuncOpen::checkSysFuncOpen(WELFAREHALL)) return;
    if (welfarePages().isOpen(pageName)) uiManager().openUI(Screen::WelfareHallUI, pageName);
    else refuse(texts::functionNotOpenYet);
}

void WelfareHall::openAnyWelfarePage() {
    // Without any tab to show, the screen isn't opened at all.
    if (welfarePages().hasAnyTab()) uiManager().openUI(Screen::WelfareHallUI, "");
}

// ---- the notice and gift codes

// The notice opens automatically once in a run of the client, and only if the player hasn't seen it.
static void onSCGameNoticeInfo(const SC_GAME_NOTICE_INFO& notice) {
    WelfareHallInfo& info = welfareInfo();
    // Stored before any of the checks, so the page has the latest notice even when it doesn't open
    // by itself.
    info.notice = notice;
    bool isNew = Settings::getSettings(SETTINGS_GAME_NOTICE_VERSION).whole() < notice.version;
    if (info.hasShowNotice) return;
    // Set even if the notice is an old one. A newer version that arrives later in the same run is
    // therefore stored but doesn't open.
    info.hasShowNotice = true;
    if (!isNew) return;
    // The version is saved when the notice is queued, not when it is closed. With 4 saved, a
    // notice of version 5 is queued and 5 is saved; in the next run version 5 is no longer new.
    Settings::setSettings(SETTINGS_GAME_NOTICE_VERSION, notice.version);
    // The hall and its page are checked again when the notice's turn comes, because it is opened
    // through openWelfareHallUI().
    popUps().add({.kind = "notice", .show = [] { WelfareHall::openWelfareHallUI("updateNotice"); }});
}

// After a reconnect the notice would cover what the player is doing.
static void onDisconnect(const Event::Disconnect&) { welfareInfo().hasShowNotice = true; }

static void onSCGetCdkey(const SC_GET_CDKEY&) {}  // the bag shows the gift
static void onSCActivityError(const SC_ACTIVITY_ERROR& error) { sayCode(error.text); }

// ---- signing in

static void onSCMonthAwardInfo(const SC_MONTH_AWARD_INFO& state) {
    // Assigns only the part that the packet type describes. Other members that monthAwardInfo adds
    // to it keep their values.
    static_cast<SC_MONTH_AWARD_INFO&>(welfareInfo().monthAwardInfo) = state;
    eventBus().dispatch(Event::MonthAwardRefresh{});
}

static void onSCGetMonthAward(const SC_GET_MONTH_AWARD& taken) {
    // Only a chest opens the award window here. For other types the event carries the day to its
    // listeners.
    if (taken.type != SignInAward::chest) return eventBus().dispatch(Event::MonthAwardGeted{taken.day});
    const MonthAwardRow* row = conf::month_award_config().find(taken.day);
    // A day without a row or without a chest in the config shows nothing.
    if (!row || row->acc_award.empty()) return;
    uiManager().openUI(Screen::ItemAwardUI,
                       {.units = row->acc_award, .title = lang(texts::congratulations), .flyToBag = true});
}

// ---- being online

static void onSCWelfareOnline(const SC_WELFARE_ONLINE& state) {
    // As with the monthly awards, only the packet's part of the object is replaced.
    static_cast<SC_WELFARE_ONLINE&>(welfareInfo().onlineWelfareInfo) = state;
    eventBus().dispatch(Event::OnlineWelfareRefresh{});
}

static void onSCGetWelfareOnline(const SC_GET_WELFARE_ONLINE& taken) {
    // Adds the one id to the awards already taken, so the claim shows at once without a new full
    // state. An id that is already listed isn't added twice.
    welfareInfo().onlineWelfareInfo.getWelfareOnlineRet(taken.id);
    eventBus().dispatch(Event::OnlineWelfareRefresh{});
}

// ---- stamina

static void onSCWelfareGetPowerData(const SC_WELFARE_GET_POWER_DATA& packet) {
    welfareInfo().powerGiveOutData.updatePowerGiveOutData(packet.list);
    // updatePowerGiveOutData() dispatches this event itself if the current hand-out changes. It is
    // repeated here for changes that leave the current one as it was, so listeners may hear it
    // twice and must cope with that.
    eventBus().dispatch(Event::WelfarePowerGiveOutUpdate{});
}

static void onSCWelfareGetPower(const SC_WELFARE_GET_POWER& answer) {
    constexpr int textStaminaGained = 89311, textStaminaNotYet = 100555, textStaminaTaken = 100556;
    const PhysicalRow* row = conf::send_physical_config().find(answer.id);
    if (answer.result == PowerResult::given) {
        // A state other than 0 makes slotNow() pass over this hand-out, so the current one moves
        // on to the next.
        welfareInfo().powerGiveOutData.setPowerState(answer.id, 1);
        // The amount comes from the config, so without a row the hand-out is still marked as
        // taken, but no message appears.
        if (row) say(textStaminaGained, row->item_num);
    }
    // Leaves before the event, since nothing has changed. The answer that it was taken already
    // does go on to refresh the page.
    if (answer.result == PowerResult::notNow) return refuse(textStaminaNotYet);
    if (answer.result == PowerResult::takenAlready) refuse(textStaminaTaken);
    eventBus().dispatch(Event::WelfarePowerGiveOutUpdate{});
}

static bool isStaminaGiveOutOpen() {
    return FuncOpen::checkSysFuncOpen(WELFARE_POWER_GIVE_OUT) &&
           welfareInfo().powerGiveOutData.isHavePowerGiveOutStateData();
}

// ---- missed dungeons and events

static void askForResFindBack() { network().sendMsg(CS_WELFARE_RES_CONFIG{}); }
static void onEnterGameEnd(const Event::EnterGameEnd&) { askForResFindBack(); }
static void onResFindBackNetworkDataRefresh(const Event::ResFindBackNetworkDataRefresh&) { askForResFindBack(); }

// Dispatches no event. ResFindBackRefresh comes from onSCWelfareRes(), which supplies the masks
// that the sorting and the badge need.
static void onSCWelfareResConfig(const SC_WELFARE_RES_CONFIG& packet) {
    welfareInfo().resFindBackInfo.updateFindBackResInfo(packet.list);
}

static void onSCWelfareRes(const SC_WELFARE_RES& packet) {
    welfareInfo().resFindBackInfo.updateFindBackResIds(packet.resIds, packet.joinedIds);
    eventBus().dispatch(Event::ResFindBackRefresh{});
}

// ---- the exchange

static void onSCExchangeTimes(const SC_EXCHANGE_TIMES& packet) {
    welfareInfo().orangeEquipExchangeTimes = packet.times;
    eventBus().dispatch(Event::OrangeEquipExchangeRefresh{});
}
static void onSCExchangeItem(const SC_EXCHANGE_ITEM&) {}  // the bag and the number of exchanges show the result

// Both conditions must hold: exchanges are left, and the character is old enough in days. When a
// packet brings the number down to 0, the page counts as closed.
static bool isExchangeOpen() {
    return welfareInfo().orangeEquipExchangeTimes > 0 &&
           master().getCreatePlayerDays() >= conf::systemParam(ORANGE_EQUIP_EXCHANGE_START_DAY_CONFIG_ID);
}

// ---- pages and badges

// No packet tells when a hand-out begins or ends, or when an online award is earned, so both are checked each second.
static void onSecond() {
    WelfareHallInfo& info = welfareInfo();
    // Moves the countdown on, and dispatches an event only when a hand-out begins, ends or gives
    // way to another, not each second.
    if (welfarePages().isOpen("powerGiveOut")) info.powerGiveOutData.calCurShowData();
    bool hasOnlineAward = welfarePages().hasAward("onlineAward");
    // Compares with the last result, so that the badge is refreshed only on a change. When the
    // online time reaches an award's time, the result turns from false to true and the badge is
    // refreshed once, not in the seconds after.
    if (info.hadOnlineAward != hasOnlineAward) {
        info.hadOnlineAward = hasOnlineAward;
        badges().refresh(hallBadge);
    }
}

// Joins the server's switch for an entry with a condition of the page's own; without one, the
// switch alone decides. Both are read at each call, so the result follows the current state. The
// condition is a plain function pointer, so a lambda passed here can't capture anything.
static Call<bool()> openBy(ClosedEntry entry, bool (*isOpen)() = [] { return true; }) {
    return [entry, isOpen] { return !master().isClosedEntry(entry) && isOpen(); };
}

// The keys are the names that openWelfareHallUI() takes, so a changed key must be changed at its
// callers too. The events in angle brackets are those after which a page's state is looked at
// again. The gaps in the order leave room for pages that other features add, such as one with
// order 2.
static void addPages() {
    TabPages& pages = welfarePages();
    pages.add<Event::ClosedEntryUpdate>({.key = "updateNotice",
                                         .order = 1,
                                         .name = 13122,
                                         .page = pageKind<GameNoticeUI>("welfareHall/GameNoticeSkin"),
                                         .isOpen = openBy(ENTRY_WELFARE_NOTICE)});
    pages.add<Event::MonthAwardRefresh>(
        {.key = "signIn",
         .order = 3,
         .name = 13100,
         .page = pageKind<WelfareSignInUI>("welfareHall/WelfareSignInUISkin"),
         .isOpen = openBy(ENTRY_WELFARE_MONTH_AWARD),
         .hasAward = [] { return welfareInfo().monthAwardInfo.checkSignNewAwardExist(); }});
    // Its event comes with packets only. The moment at which enough time has passed is caught by
    // onSecond().
    pages.add<Event::OnlineWelfareRefresh>(
        {.key = "onlineAward",
         .order = 4,
         .name = 13101,
         .page = pageKind<WelfareOnlineUI>("welfareHall/WelfareOnlineUISkin"),
         .isOpen = openBy(ENTRY_WELFARE_ONLINE),
         .hasAward = [] { return welfareInfo().onlineWelfareInfo.checkOnlineAwardCanGet(); }});
    pages.add<Event::WelfarePowerGiveOutUpdate>(
        {.key = "powerGiveOut",
         .order = 5,
         .name = 50102012,
         .page = pageKind<WelfarePowerGiveOutUI>("welfareHall/WelfarePowerGiveOutUISkin"),
         .isOpen = openBy(ENTRY_WELFARE_POWER_GIVE_OUT, isStaminaGiveOutOpen),
         .hasAward = [] { return WelfareHall::getCurShowData().isCanGet; }});
    pages.add<Event::ResFindBackRefresh>(
        {.key = "resFindBack",
         .order = 7,
         .name = 13102,
         .page = pageKind<ResFindBackUI>("welfareHall/ResFindBackUISkin"),
         .isOpen = openBy(ENTRY_WELFARE_RETRIEVE_COST),
         .hasAward = [] { return welfareInfo().resFindBackInfo.hasResFindBackNotic(); }});
    // Needs both events: the exchanges left decide whether the page is open, and the items in the
    // bag decide whether an exchange is possible.
    pages.add<Event::OrangeEquipExchangeRefresh, Event::BagRefresh>(
        {.key = "orangeEquipExchange",
         .order = 8,
         .name = 84503,
         .page = pageKind<OrangeEquipExchange>("welfareHall/OrangeEquipExchangeSkin"),
         .isOpen = openBy(ENTRY_WELFARE_ORANGE_EQUIP_EXCHANGE, isExchangeOpen),
         .hasAward = hasOrangeEquipExchange});
    pages.add({.key = "activeCode",
               .order = 9,
               .name = 13104,
               .page = pageKind<CdkeyUI>("welfareHall/CdkeyUISkin"),
               .isOpen = openBy(ENTRY_WELFARE_CDKEY)});
}

static const Feature welfareHall("welfareHall", [](Client& client) {
    client.on(onSCGameNoticeInfo);
    client.on(onSCGetCdkey);
    client.on(onSCActivityError);
    client.on(onSCMonthAwardInfo);
    client.on(onSCGetMonthAward);
    client.on(onSCWelfareOnline);
    client.on(onSCGetWelfareOnline);
    client.on(onSCWelfareGetPowerData);
    client.on(onSCWelfareGetPower);
    client.on(onSCWelfareResConfig);
    client.on(onSCWelfareRes);
    client.on(onSCExchangeTimes);
    client.on(onSCExchangeItem);
    client.hear(onEnterGameEnd);
    client.hear(onDisconnect);
    client.hear(onResFindBackNetworkDataRefresh);
    addPages();
    client.uiManager.add<WelfareHallUI>(Screen::WelfareHallUI, {.layout = FrameOfOpenActivity::layout}, "signIn");

    hud().addButton(FUNCBTNDEFINE::WELFARE, {.open = WelfareHall::openAnyWelfarePage});
    hud().addButton(FUNCBTNDEFINE::STAMINA, {.open = [] { WelfareHall::openWelfareHallUI("powerGiveOut"); }});
    // Reads the hand-out as last calculated, which onSecond() keeps up to date while the page is
    // open.
    funcConditions().showWhile(FUNCBTNDEFINE::STAMINA, [] { return WelfareHall::getCurShowData().isCanGet; });
    hud().every(1, onSecond);
    hud().addPiece<HandOutReadout>();

    // Checks the hall and its entry, then opens the sign-in page directly. The last of these three
    // ways goes through openWelfareHallUI(), which also checks the page itself.
    gainWays().add(18, [](int) {
        if (Item::checkFuncOpenOrSay(WELFAREHALL, ENTRY_WELFARE)) uiManager().openUI(Screen::WelfareHallUI, "signIn");
    });
    gainWays().add(28, [](int) { WelfareHall::openAnyWelfarePage(); });
    gainWays().add(112, [](int) { WelfareHall::openWelfareHallUI("onlineAward"); });
});
