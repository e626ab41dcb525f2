/*
 * Connects the arena to the rest of the client: it requests arena data, stores what the server
 * sends, and opens or closes the arena's screens. Packet handlers write to arenaInfo() first and
 * then dispatch an event, so listeners find the new values there. A challenge packet leads either
 * to the fight or straight to its result, depending on the current map and on the remembered
 * SeenDuel. The Feature object at the end registers the handlers, the screens and the entries for
 * the daily plays and gain ways.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "core/ui/SayCode.h"
#include "modules/arena/Arena.h"
#include "modules/arena/ArenaDefine.h"
#include "modules/arena/ArenaInfo.h"
#include "modules/arena/arenaScene/ArenaBattleUI.h"
#include "modules/arena/ui/ArenaDuelScreens.h"
#include "modules/arena/ui/ArenaLists.h"
#include "modules/arena/ui/ArenaWindowUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/playHall/DailyPlays.h"
#include "qkgame/SceneEvents.h"

// ---- for other features

void Arena::requestInfo() {
    // With the function still closed, isAsked stays as it was, so a later player update can try
    // again.
    if (!FuncOpen::checkSysFuncOpen(RANK_1V1)) return;
    // Set before the answers arrive; onPlayerDataUpdate() would otherwise send both requests again
    // at each update in between.
    arenaInfo().isAsked = true;
    network().sendMsg(CS_ARENA_PANEL{});
    network().sendMsg(CS_ARENA_OLD_RANK_PANEL{});
}

bool Arena::openArenaUI() {
    // The window opens only if the gate lets the player through, and the result is true only if
    // both succeed.
    return Gate().entry(ENTRY_PLAY_ARENA).func(RANK_1V1).checkOrSay() && uiManager().openUI(Screen::ArenaWindowUI);
}

Arena::Times Arena::getLeftTimes() {
    const ArenaMainInfo& main = arenaInfo().getMainInfo();
    // The third value is the number of purchases left, not of challenges: with 10 price rows and 3
    // bought, it is 7.
    return {main.leftTimes, main.totalTimes(), ArenaLogic::getMaxBuyTimes() - main.boughtTimes};
}

static DailyPlayState stateOfArena() {
    Arena::Times times = Arena::getLeftTimes();
    const ArenaMainInfo& main = arenaInfo().getMainInfo();
    // The red mark needs loaded data as well as an award not yet taken. Before the data is there,
    // a missing award says nothing.
    return {.done = main.usedTimes(),
            .total = times.total,
            .more = times.buyable,
            .until = {main.cd},
            .isBlocked = main.isCd,
            .isRed = arenaInfo().isRequiredData() && !arenaInfo().isGetAward()};
}

// ---- packets

static void tellHall() { eventBus().dispatch(Event::DailyPlayRedUpdate{{ACTIVITY_ID::ARENA}}); }

static void onSCArenaPanel(const SC_ARENA_PANEL& packet) {
    arenaInfo().setMainInfo(packet.panel);
    eventBus().dispatch(Event::ArenaPanelUpdate{});
    tellHall();
}

static void onSCArenaOldRankPanel(const SC_ARENA_OLD_RANK_PANEL& packet) {
    arenaInfo().setOldInfo(packet);
    eventBus().dispatch(Event::ArenaAwardUpdate{});
    tellHall();
}

static void onSCArenaChallenge(const SC_ARENA_CHALLENGE& packet) {
    // A repeated packet must not restart a fight that is on the screen.
    if (uiManager().isUIOpened(Screen::ArenaBattleUI)) return;
    bool isAway = master().getCurMapId() != ArenaDefine::ARENA_MAP_ID;  // the duel ended while the player was offline
    // The duel is recorded as seen just before its result opens, so a fight that was interrupted
    // earlier still counts as unseen.
    bool isSeen = kept<SeenDuel>().duel == packet.challenge;
    if (isAway && isSeen) return;
    // Away and unseen: the fight is over, so only its result is shown. In the arena and seen: the
    // result opens again, because its window is the way out. Only a player in the arena with an
    // unseen duel gets the fight itself.
    if (isAway || isSeen) return ArenaBattleUI::showResult(packet.challenge);
    // Must precede openUI(), since the battle screen takes its duel from arenaInfo() when it is
    // shown.
    arenaInfo().setChallengeInfo(packet.challenge);
    uiManager().openUI(Screen::ArenaBattleUI);
}

static void onSCArenaRankData(const SC_ARENA_RANK_DATA& packet) {
    // Rows are stored one by one, but the event goes out once, after the last row.
    for (const ArenaRankRow& row : packet.list) arenaInfo().setRankingInfo(row);
    eventBus().dispatch(Event::ArenaRankUpdate{});
}

static void onSCChallengeLog(const SC_CHALLENGE_LOG& packet) {
    arenaInfo().setLogList(packet.list);
    eventBus().dispatch(Event::ArenaLogUpdate{});
}

static void onSCArenaChanged(const SC_ARENA_CHANGED&) {
    constexpr int textRankHasChanged = 13001;
    // The message and the new request are only for a player who is looking at the list. During a
    // duel the battle screen covers it, so nothing happens.
    bool isShown = uiManager().isUIOpened(Screen::ArenaWindowUI) && !uiManager().isUIOpened(Screen::ArenaBattleUI);
    if (!isShown) return;
    Arena::requestInfo();
    say(textRankHasChanged);
}

static void onSCBfResponse(const SC_BF_RESPONSE& packet) { sayCode(packet.textId); }

// ---- events

static void onPlayerDataUpdate(const Event::PlayerDataUpdate&) {
    // Asks once. As soon as the data is there or a request has been marked as sent, further
    // updates do nothing.
    if (!arenaInfo().isRequiredData() && !arenaInfo().isAsked) Arena::requestInfo();
}

// Only the result's window leads out of the arena. If it has closed while the connection was lost, the player leaves now.
// If he has left already, the duel closes, and the server sends the result.
static void onEnterGameEnd(const Event::EnterGameEnd& entered) {
    Arena::requestInfo();
    auto* duel = uiManager().opened<ArenaBattleUI>();
    // Only a reconnection can find a duel still open that needs settling; a normal login stops
    // here.
    if (!duel || !entered.isRelogin) return;
    bool isAway = master().getCurMapId() != ArenaDefine::ARENA_MAP_ID;
    if (isAway) uiManager().closeUI(*duel);
    else if (duel->isResultClosed()) network().sendMsg(CS_ARENA_LEAVE{});
}

static void onStartArenaCount(const Event::StartArenaCount&) { uiManager().openUI(Screen::ArenaCount); }

// Runs for the leave event and also directly from onMapChangeEnd(), so it has to cope with screens
// that are already closed.
static void closeDuel(const Event::LeaveArenaBattleScene&) {
    uiManager().closeSilently(Screen::ArenaWinUI);
    uiManager().closeSilently(Screen::ArenaLoseUI);
    uiManager().closeSilently(Screen::ArenaBattleUI);
}

static void onMapChangeEnd(const Event::MapChangeEnd& change) {
    using ArenaDefine::ARENA_MAP_ID;
    // Counts only as leaving if the old map was the arena and the change is not a return.
    bool hasLeft = change.oldMapId == ARENA_MAP_ID && !change.isReturn();
    if (!hasLeft) return;
    closeDuel({});
    // A player at step 3 of this guide goes on to step 4 after the duel, with the arena window
    // closed first. Others keep the window as it is.
    if (!guideInfo().checkInGuide(GUIDE_ID::PLAYHALL_GUIDE, 3)) return;
    uiManager().closeUI(Screen::ArenaWindowUI);
    GuideInterface::doGuide(nullptr, GUIDE_ID::PLAYHALL_GUIDE, 4);
}

static void onTipsClickHandle(const Event::TipsLinkClick& link) {
    // Links of other types reach this handler too and are ignored, as is a link to a window that
    // is already open.
    bool leadsHere = link.clickType == TYPE_1V1 && !uiManager().isUIOpened(Screen::ArenaWindowUI);
    if (leadsHere) uiManager().openUI(Screen::ArenaWindowUI);
}

// The handlers are told apart by their parameter types, so a new packet or event needs only a
// function with the right parameter and a line here.
static const Feature arena("arena", [](Client& client) {
    client.on(onSCArenaPanel);
    client.on(onSCArenaOldRankPanel);
    client.on(onSCArenaChallenge);
    client.on(onSCArenaRankData);
    client.on(onSCChallengeLog);
    client.on(onSCArenaChanged);
    client.on(onSCBfResponse);
    client.network.ignore("SC_ARENA_PLAYER_INFO");
    client.hear(onPlayerDataUpdate);
    client.hear(onEnterGameEnd);
    client.hear(onStartArenaCount);
    client.hear(closeDuel);
    client.hear(onMapChangeEnd);
    client.hear(onTipsClickHandle);
    UIManager& screens = client.uiManager;
    screens.add<ArenaWindowUI>(Screen::ArenaWindowUI, {.layout = WindowUI::layout, .isFullScreen = true});
    screens.add<ArenaRankingUI>(Screen::ArenaRankingUI, {});
    screens.add<ArenaTopUI>(Screen::ArenaTopUI, {.isUnused = true});
    screens.add<ArenaLogUI>(Screen::ArenaLogUI, {});
    screens.add<ArenaAwardUI>(Screen::ArenaAwardUI, {});
    screens.add<ArenaCount>(Screen::ArenaCount,
                            {.foreground = Foreground::presentation, .layout = "arena/ArenaCountSkin"});
    screens.add<AreanEndEffectUI>(Screen::AreanEndEffectUI, {.foreground = Foreground::presentation}, 0);
    screens.add<ArenaBattleUI>(
        Screen::ArenaBattleUI,
        {.foreground = Foreground::presentation, .isFullScreen = true, .canNotCloseByKeyEsc = true});
    screens.add<ArenaWinUI>(Screen::ArenaWinUI, {.foreground = Foreground::presentation, .canNotCloseByKeyEsc = true},
                            {.ranking = 96, .honor = 40});
    screens.add<ArenaLoseUI>(Screen::ArenaLoseUI, {.foreground = Foreground::presentation, .canNotCloseByKeyEsc = true},
                             {.ret = ChallengeResult::lost, .ranking = 96, .honor = 20});
    popUps().addToFights(Screen::ArenaCount, Screen::AreanEndEffectUI, Screen::ArenaBattleUI, Screen::ArenaWinUI,
                         Screen::ArenaLoseUI);
    dailyPlays().add(ACTIVITY_ID::ARENA,
                     {.state = stateOfArena, .go = [] { uiManager().openUI(Screen::ArenaWindowUI); }});
    // If the function is closed, && stops after the first check, so the player is not told the
    // reason twice.
    gainWays().add(RANK_1V1, [](int) { return Gate().func(RANK_1V1).checkOrSay() && Arena::openArenaUI(); });
});
