/*
 * Links the duel's server messages, screens and map changes on the client. Data packets are stored
 * in duelInfo() first, and events then tell the screens and the badge to read it again. A search
 * runs while isMatching is set: the server names an opponent, the client asks to enter, and the
 * change to the duel's map opens the countdown and the trace. The end of the countdown starts the
 * automatic fight; a result closes the countdown, and leaving the map closes the trace. After a
 * lost connection, onEnterGameEnd restores the search or the duel's start.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/managers/BringToFront.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "core/ui/PopUps.h"
#include "core/ui/SayCode.h"
#include "modules/CrossServerArena/CrossServerArena.h"
#include "modules/CrossServerArena/CrossServerArenaInfo.h"
#include "modules/CrossServerArena/ui/CrossServerArenaRankUI.h"
#include "modules/CrossServerArena/ui/CrossServerArenaWindowUI.h"
#include "modules/CrossServerArena/ui/DuelScreens.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/shop/Shop.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"

void CrossServerArena::openWindow() {
    if (!bringToFront(Screen::CrossServerArenaWindowUI)) uiManager().openUI(Screen::CrossServerArenaWindowUI);
}

bool CrossServerArena::checkRankRewardState() { return duelInfo().chart.rewardState == DuelRewardState::get; }

bool CrossServerArena::checkWinRewardState() {
    return contains(duelInfo().awardStateList, DuelRewardState::get, &WinAward::state);
}

// ---- the player's data

static void onSCCross1v1Panel(const SC_CROSS_1V1_PANEL& panel) {
    duelInfo().updateInfo(panel);
    // The events carry no data, so duelInfo() must be up to date before they go out.
    eventBus().dispatch(Event::CrossServerArenaUIRefreshPanel{});
    eventBus().dispatch(Event::crossServerRedDot{});
}

static void onSCCross1v1GetWinCtnAward(const SC_CROSS_1V1_GET_WIN_CTN_AWARD& packet) {
    // The server answers with the chest's present state even if it gave nothing, so a wrong
    // display is corrected too.
    duelInfo().updateRewardList(packet.award);
    eventBus().dispatch(Event::CrossServerArenaUIRefreshAward{});
    eventBus().dispatch(Event::crossServerRedDot{});
}

static void onSCCross1v1ChartPanel(const SC_CROSS_1V1_CHART_PANEL& panel) {
    duelInfo().chart = panel;
    eventBus().dispatch(Event::CrossServerArenaChartPanel{});
    eventBus().dispatch(Event::crossServerRedDot{});
}

static void onSCCross1v1Chart(const SC_CROSS_1V1_CHART& page) {
    duelInfo().updateChartList(page);
    eventBus().dispatch(Event::CrossServerArenaChart{});
}

static void onSCCross1v1GetAward(const SC_CROSS_1V1_GET_AWARD& answer) {
    constexpr int textFeatsGained = 13088;
    if (answer.code != 0) return sayCode(answer.code);
    say(textFeatsGained, answer.amount);
    // The answer holds only a code and an amount, so the state is changed here. A refusal above
    // leaves it as it was.
    duelInfo().chart.rewardState = DuelRewardState::alreadyGet;
    eventBus().dispatch(Event::CrossServerArenaChartPanel{});
    eventBus().dispatch(Event::crossServerRedDot{});
}

// ---- a duel

static void endSearch() {
    // Changes the client's side only. To stop the server's search, CS_CROSS_1V1_CANCEL must be
    // sent as well.
    duelInfo().isMatching = false;
    eventBus().dispatch(Event::CrossServerArenaUIRefreshMatch{false});
}

static void onSCCross1v1Match(const SC_CROSS_1V1_MATCH& answer) {
    // 0 means that the search has begun; other codes are refusals.
    if (answer.code == 0) return;
    sayCode(answer.code);
    endSearch();
}

static void onSCCross1v1EnterMap(const SC_CROSS_1V1_ENTER_MAP& enemy) {
    if (!duelInfo().isMatching) return;  // the player has cancelled the search
    duelInfo().enemy = enemy;
    endSearch();
    // The server begins the duel only on this message. Until then the opponent is merely noted
    // there.
    network().sendMsg(CS_CROSS_1V1_ENTER_MAP{});
}

static void onSCCross1v1AllCountdownEnd(const SC_CROSS_1V1_ALL_COUNTDOWN_END&) {
    constexpr double secondsUntilAutoFight = 0.1;
    // May run again in the same duel: the server repeats the message when the player comes back
    // after a lost connection. Players must be among the targets, since the opponent is one.
    onHook().startOnHook(secondsUntilAutoFight, {{ObjectType::Monster}, {ObjectType::Player}});
    uiManager().closeUI(Screen::CrossServerArenaCountDownUI);
    if (auto* trace = uiManager().opened<CrossServerFightTraceUI>()) trace->fightBegin();
}

static void onSCCross1v1Result(const SC_CROSS_1V1_RESULT& packet) {
    // The result also comes to a player who has left the duel; automatic fighting elsewhere must
    // go on.
    if (MapTypeUtil::isInSyn1v1()) onHook().stopOnHook();
    uiManager().closeUI(Screen::CrossServerArenaCountDownUI);
    if (uiManager().isUIOpened(Screen::CrossServerArenaResultUI)) return;
    uiManager().openUI(Screen::CrossServerArenaResultUI, packet.result);
}

// Called for the map and for the main screen: after a login, either may be ready first.
static void enterDuel() {
    if (!MapTypeUtil::isInSyn1v1()) return;
    // This comes before the check below: at the second call the trace may be open, but the main
    // screen has only just appeared.
    BattleUIInterface::showCrossServerArean();
    if (uiManager().isUIOpened(Screen::CrossServerFightTraceUI)) return;
    forgetMsgs();  // gains of the last hunt
    uiManager().openUI(Screen::CrossServerFightTraceUI);
    uiManager().openUI(Screen::CrossServerArenaCountDownUI, CrossServerArenaDefine::BeginTime);
}

static void leaveDuel() {
    BattleUIInterface::hideCrossServerArean();
    uiManager().closeUI(Screen::CrossServerFightTraceUI);
    CrossServerArena::openWindow();
    // The flag is cleared as it is read, so the shop opens after one duel only.
    if (std::exchange(duelInfo().showFeatShop, false)) Shop::onbuy(ShopTab::feats);
}

// If the player enters another dungeon or battle, the search ends: it mustn't call him away from there.
static void onMapChangeBegin(const Event::MapChangeBegin& change) {
    using namespace BattleDefine;
    if (!duelInfo().isMatching || isOpenWorld(change.mapType) || change.mapType == MAP_TYPE_SYN_1V1) return;
    // Otherwise the server would try again every few seconds and find an opponent once the player
    // is free.
    network().sendMsg(CS_CROSS_1V1_CANCEL{});
    endSearch();
}

static void onMapChange(const Event::MapChange& change) {
    using BattleDefine::MAP_TYPE_SYN_1V1;
    if (change.mapType == MAP_TYPE_SYN_1V1) enterDuel();
    else if (change.oldMapType == MAP_TYPE_SYN_1V1) leaveDuel();
}

static void onMainScreen(const Event::BATTLEUI_LOADJ_COMP&) { enterDuel(); }

// The server ended the search when the connection was lost.
static void resumeSearch() {
    eventBus().dispatch(Event::CrossServerArenaUIRefreshMatch{true});
    network().sendMsg(CS_CROSS_1V1_MATCH{});
}

// The duel starts when the client reports that it is ready. That report may be lost with the connection.
static void reportReady() {
    if (!MapTypeUtil::isInSyn1v1() || uiManager().isUIOpened(Screen::CrossServerArenaCountDownUI)) return;
    // During a fight the server ignores this report, so sending it again changes nothing. It can
    // only speed up a start that the server makes after 15 seconds anyway.
    network().sendMsg(CS_CROSS_1V1_COUNTDOWN_END{});
}

static void onEnterGameEnd(const Event::EnterGameEnd& entered) {
    // Must be read before endSearch clears it. The search is ended on every entry, and taken up
    // again only after a new login with the window still open and no duel running.
    bool wasMatching = duelInfo().isMatching;
    endSearch();
    bool stillWaits = wasMatching && uiManager().isUIOpened(Screen::CrossServerArenaWindowUI);
    if (entered.isRelogin && stillWaits && !MapTypeUtil::isInSyn1v1()) resumeSearch();
    reportReady();
    // The answers fill duelInfo() and update the badge, also while no duel screen is open.
    network().sendMsg(CS_CROSS_1V1_CHART_PANEL{});
    network().sendMsg(CS_CROSS_1V1_PANEL{});
}

static const Feature crossServerArena("CrossServerArena", [](Client& client) {
    client.on(onSCCross1v1Panel);
    client.on(onSCCross1v1GetWinCtnAward);
    client.on(onSCCross1v1ChartPanel);
    client.on(onSCCross1v1Chart);
    client.on(onSCCross1v1GetAward);
    client.on(onSCCross1v1Match);
    client.on(onSCCross1v1EnterMap);
    client.on(onSCCross1v1AllCountdownEnd);
    client.on(onSCCross1v1Result);
    for (const char* unused :
         {"SC_CROSS_1V1_CANCEL", "SC_CROSS_1V1_TIMER_ON", "SC_CROSS_1V1_TIMER_OFF", "SC_CROSS_1V1_PLAYER_INFO"}) {
        client.network.ignore(unused);
    }
    client.hear(onMapChangeBegin);
    client.hear(onMapChange);
    client.hear(onMainScreen);
    client.hear(onEnterGameEnd);

    UIManager& screens = client.uiManager;
    screens.add<CrossServerArenaWindowUI>(Screen::CrossServerArenaWindowUI,
                                          {.layout = WindowUI::layout, .isFullScreen = true});
    screens.add<CrossServerArenaRankUI>(Screen::CrossServerArenaRankUI, {.layout = "crossServerArena/crossRankSkin"});
    // A value of the type that SCREEN declares follows the options: an empty anchor here, 3
    // seconds and a DuelResult below.
    screens.add<CrossServerArenaRankInfoUI>(
        Screen::CrossServerArenaRankInfoUI,
        {.foreground = Foreground::presentation, .layout = "crossServerArena/RankAwardInfoUISkin"}, {});
    // Esc doesn't close this screen; the handlers for the countdown's end and the result do.
    screens.add<CrossServerArenaCountDownUI>(Screen::CrossServerArenaCountDownUI,
                                             {.foreground = Foreground::presentation,
                                              .layout = "crossServerArena/FightBeginCountdownUISkin",
                                              .canNotCloseByKeyEsc = true},
                                             3);
    screens.add<CrossServerFightTraceUI>(Screen::CrossServerFightTraceUI,
                                         {.foreground = Foreground::world,
                                          .layout = "crossServerArena/crossFightTraceSkin",
                                          .canNotCloseByKeyEsc = true});
    screens.add<CrossServerArenaResultUI>(
        Screen::CrossServerArenaResultUI,
        {.foreground = Foreground::presentation,
         .layout = "crossServerArena/crossServerArenaResultUISkin",
         .canNotCloseByKeyEsc = true},
        {.resultType = ResultType::Win, .EnemyName = "洛青鸾", .scoreAdd = 10, .feats = 50, .currRank = 7});

    popUps().addToFights(Screen::CrossServerArenaCountDownUI, Screen::CrossServerFightTraceUI,
                         Screen::CrossServerArenaResultUI);

    auto isToTake = [] { return CrossServerArena::checkRankRewardState() || CrossServerArena::checkWinRewardState(); };
    // isToTake reads duelInfo(), so whoever changes a reward's state must send crossServerRedDot
    // afterwards.
    badges().add<Event::crossServerRedDot>("crossServerArena", isToTake);
    hud().addBadge(FUNCBTNDEFINE::PLAY, "crossServerArena");
    activities().add({ACTIVITY_ID::CrossServerArena}, {.go = CrossServerArena::openWindow});
    gainWays().add(CROSSSERVERARENA, [](int) {
        bool mayOpen = Gate().func(CROSSSERVERARENA).entry(ENTRY_PLAY_CROSS_1V1).checkOrSay();
        if (mayOpen) CrossServerArena::openWindow();
        return mayOpen;
    });
});
