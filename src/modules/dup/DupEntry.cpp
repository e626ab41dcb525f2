/*
 * Takes the player into dungeons and out again, and picks up a run after a login. Requests don't
 * move him: they leave notes in Controller and DupInfo, the server answers, and the change of map
 * that follows reads the notes. onMapChange() is the centre: it drops what belonged to the old
 * map, stores the new dungeon's id, handles the exit, then the entry, and last of all follows an
 * advice. The order matters, because several steps test notes that a later step clears.
 */
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/DupTeam.h"
#include "modules/guide/GuideInterface.h"
#include "modules/guild/DungeonScreen.h"
#include "modules/guild/Guild.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/GainWays.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/util/MapTypeUtil.h"

#include <ranges>

namespace Dup {

using enum BattleDefine::MapType;

static constexpr int textCannotLeaveHere = 70372, textReallyLeave = 70363, textRefusedWithCode = 132436;

struct Controller : NewAtLogin {  // only state
    // ---- for the next change of map; kept if the connection is lost
    int guidedTo = 0;        // the dungeon that a guide or a quest makes the player enter; 0: none
    bool noJump = false;     // leaving a team's dungeon opens no lobby
    bool DupFailed = false;  // the player has lost, and has tapped an advice
    int FaildDupType = 0;    // that advice's number, for DupRecommend()
    // Only noteQuest() writes it, and a change of map leaves it as it is.
    bool hasPassedQuestDungeon = false;

    // ---- until then
    Scope onThisMap;
    const SceneExit* openExit = nullptr;  // auto-fight walks there
    // Ends the waits begun by laterOnThisMap() and forgets the exit, so that neither a late start
    // of auto-fight nor a walk to old coordinates reaches the next map. The notes above stay.
    void reset() {
        onThisMap.end();
        openExit = nullptr;
    }
};

static Controller& state() { return kept<Controller>(); }

void laterOnThisMap(double seconds, Call<void()> run) { timers().after(state().onThisMap, seconds, std::move(run)); }

// Both kinds of question here share one key. The tag sets the question about leaving apart, so
// that onMapChange() can close it by leaveQuestion.
static void ask(const Asker& asker, std::string markup, ValidWhileSame validWhileSame, Call<void()> confirm,
                std::int64_t tag = 0) {
    showTips(asker, {.text = std::move(markup),
                     .validWhileSame = std::move(validWhileSame),
                     .title = lang(texts::notice),
                     .key = "closeDup",
                     .confirm = std::move(confirm),
                     .tag = tag});
}

void ask(std::string markup, ValidWhileSame validWhileSame, Call<void()> confirm) {
    ask(windowInFront, std::move(markup), std::move(validWhileSame), std::move(confirm));
}

// If the connection is lost and the player returns to the same map, the question stays open.
void askToLeave(Call<void()> leave) {
    // The question is valid while this id stays the same, so a late "yes" can't act on another
    // map.
    auto where = [] { return sceneProxy().getCurMapId(); };
    ask(uiManager().scope(), lang(textReallyLeave), where, std::move(leave), leaveQuestion);
}

// ---- which dungeon

static const DupRow* rowOfMap(int mapId) { return conf::duplicate().find(getDupIdByMapId(mapId).value_or(0)); }
// A map that is no dungeon counts as id 0. The callers pass the map of a dungeon that the player
// has just left.
static DupType kindOfMap(int mapId) { return getDupType(getDupIdByMapId(mapId).value_or(0)); }

bool CheckInDupScene() {
    return MapTypeUtil::isInMapType(MAP_TYPE_DUPLICATE) || CheckInMultiDup() || MapTypeUtil::isInGuildDup();
}

bool CheckInMultiDup() { return MapTypeUtil::isInMulDup(); }

// ---- the requests

bool CheckEnableEnterDup() {
    constexpr int textReviveFirst = 50120013;
    // Being dead only blocks the way outside dungeons. Inside one, zero hp passes this test and
    // the check of the map decides.
    bool isDead = master().attributes().hp <= 0 && !CheckInDupScene();
    bool mayGo = !isDead && sceneProxy().isCanFlyMapPreCheck(0);
    if (isDead) refuse(textReviveFirst);
    else if (!mayGo) refuse(EscortState::inConvoying() ? texts::notWhileEscorting : textCannotLeaveHere);
    return mayGo;
}

// A player who wants to enter another dungeon leaves his team first, even if he can't enter it now.
void RequsetJoinDup(int dupId, bool isGuided) {
    // The team is kept if the new dungeon is itself a team's, or if the player is already inside
    // one.
    bool leavesTeam = dupInfo().isShowMatchingState() && getDupType(dupId) != DupType::MATCH && !CheckInMultiDup();
    if (leavesTeam) ExitMultiDupTeam();
    if (!CheckEnableEnterDup()) return;
    // Written for unguided requests too: the 0 replaces the note of an earlier guided request that
    // was never used.
    state().guidedTo = isGuided ? dupId : 0;
    network().sendMsg(CS_DUP_APPLY{dupId});
}

// Runs when the server has agreed, at once or with a countdown, but before the map changes. If the
// note says 8100 and the answer is for 5000, the note is dropped and the guided effect isn't set.
static void dupEnter(int dupId) {
    if (state().guidedTo != dupId) state().guidedTo = 0;
    if (state().guidedTo != 0) sceneProxy().setChangeMapEffect(BattleDefine::MAP_CHANGE_EFFECT_TYPE_FLY_OUT_GUIDE);
    record().dupComplete = false;
    if (guideInfo().isDuringNewGuide()) uiManager().closeUI(Screen::DupUI);
}

static void sayRefusal(DupApplyResult result) {
    using enum DupApplyResult;
    // Built anew at each refusal, because one text depends on the moment: for teamNotReady the
    // leader gets 10949 and a member 70348.
    const std::map<DupApplyResult, int> texts = {
        {levelTooLow, 70341},   {noSuchDup, 70342},
        {alreadyInside, 70343}, {notOpen, 70344},
        {powerTooLow, 70345},   {noAttemptLeft, 70346},
        {noTeam, 70347},        {teamNotReady, dupInfo().isDupMultiLeader() ? 10949 : 70348},
        {alreadyPassed, 70349}, {noStamina, 70397},
        {vipTooLow, 132062},    {noGuild, 132063},
        {notMarried, 132407},   {mateAway, 132408},
        {mateBusy, 132409},     {mateHasNoAttempt, 132435},
        {mateRefused, 132445},
    };
    if (auto* text = findIn(texts, result)) refuse(*text);
    else refuse(textRefusedWithCode, int(result));
}

static void onSCDupApply(const SC_DUP_APPLY& answer) {
    using enum DupApplyResult;
    if (answer.result == ok) {
        dupEnter(answer.dupId);
        eventBus().dispatch(Event::DupApply{answer.dupId});
    } else {
        // Without this, a later visit to the same dungeon could count as guided.
        state().guidedTo = 0;
        sayRefusal(answer.result);
    }
}

static void onSCDupEnterCountdown(const SC_DUP_ENTER_COUNTDOWN& countdown) {
    constexpr int seconds = 3;
    dupEnter(countdown.dupId);
    // Other kinds only need dupEnter(); the countdown and the closing of the team's window are for
    // team dungeons.
    if (getDupType(countdown.dupId) != DupType::MATCH) return;
    uiManager().openUI(Screen::DupEnterCDUI, seconds);
    if (uiManager().isUIOpened(Screen::DupMultiPlayerUI)) uiManager().closeUI(Screen::DupMultiPlayerUI);
}

static void closeTraces() {
    for (const char* name : {Screen::DupMultPlyerTraceUI.name, Screen::GuildDupTraceUI.name, Screen::DupTraceUI.name}) {
        if (uiManager().isUIOpened(name)) uiManager().closeUI(name);
    }
}

// The lobby isn't opened here but by onMapChange(), once the player has really left. Team dungeons
// have a request of their own for leaving.
void dupExit() {
    record().expDupInfo.enterWave = 0;
    if (dupInfo().isGuideDup) sceneProxy().setChangeMapEffect(BattleDefine::MAP_CHANGE_EFFECT_TYPE_FLY_OUT_GUIDE);
    if (getDupType(getDupId()) == DupType::MATCH) {
        // exitMultiDupChangeMap() reads this after the change of map: false turns on the
        // AutoJoinPause and skips the request for the team's data.
        record().MultiContinue = false;
        updateMultiDupMatichState(getDupId());
        network().sendMsg(CS_MULITDUP_OUT{.goOn = 0});
    } else {
        network().sendMsg(CS_DUP_EXIT{});
    }
    eventBus().dispatch(Event::DupShowMatch{false});
    closeTraces();
    eventBus().dispatch(Event::DupExit{});
    // The stored id is still that of the dungeon being left, since only a change of map or a login
    // replaces it. So the data requested is of the right kind.
    refreshData();
    dupPush();
}

// ---- changes of map

static void startAutoFight(const DupRow& row) {
    auto start = [] { onHook().startUnlessStopped(); };
    if (row.type == DupType::MATCH) laterOnThisMap(row.countdown_seconds, start);
    else if (row.type == DupType::STRESS || row.start_countdown == 0) laterOnThisMap(row.countdown_seconds + 1, start);
    else start();
}

static void enterDupChangeMap(const Event::MapChange& change) {
    const DupRow* row = rowOfMap(change.mapId);
    record().dupComplete = false;
    record().multiDupCondition = {};
    eventBus().dispatch(Event::DupShowMatch{false});
    // Hides the sign for full stamina inside the dungeon; onMapChange() decides about it again
    // after the exit.
    eventBus().dispatch(Event::RefreshDupStamina{false});
    if (row && row->auto_fight == 1) startAutoFight(*row);
    if (change.mapType == MAP_TYPE_CROSS_MUL_DUPLICATE) openOnce(Screen::DupMultPlyerTraceUI);
}

void noteQuest(bool hasPassedItsDungeon, int lastWave) {
    state().hasPassedQuestDungeon = hasPassedItsDungeon;
    if (lastWave > 0) record().dupExpEndWave = lastWave;
}

bool hasPassedQuestDungeon() { return state().hasPassedQuestDungeon; }

static void bringToTop(auto screen) {
    if (Panel* open = uiManager().getOpenedUI(screen)) open->setTop();
}

// The lobby opens behind windows that are still open after the dungeon, such as the recharge.
static void openLobby(const Call<void()>& open) {
    // Raised in this order, the front window ends on top again: with A before B, B is raised
    // first, then A. Names are kept instead of pointers because open() may close a panel;
    // bringToTop() then finds nothing and does nothing.
    std::vector<std::string> windows;  // from back to front
    for (Panel* one : std::views::reverse(uiManager().frontToBack())) {
        if (uiManager().foregroundBy(*one) == Foreground::window) windows.push_back(one->getName());
    }
    open();
    for (const std::string& window : windows) bringToTop(window);
    uiManager().updateZOrder();
}

static void exitDupChangeMap(const Event::MapChange& change) {
    DupType kind = kindOfMap(change.oldMapId);
    // Read and cleared in one step, so that going on to the next dungeon silences the message
    // below for one exit only.
    bool wentOn = std::exchange(record().dupDoNext, false);
    if (kind != DupType::STORY && kind != DupType::VIP && !wentOn) network().sendMsg(CS_DUP_EXIT_COMPLETE{});
    removeCDUI();
    // The tutorials and the couples' dungeon have no page in the lobby.
    bool hasPage = kind != DupType::XP && kind != DupType::SKILL3 && kind != DupType::MARRY;
    if (guideInfo().isDuringNewGuide() || !hasPage) return;
    if (state().DupFailed) return;  // the lobby would cover the screen that was suggested after the defeat
    if (hasPassedQuestDungeon()) GuideInterface::continueRunTask();
    else if (kind == DupType::VIP) openLobby([] { gainWays().go(DUP_VIP); });
    else openLobby([kind] { ShowDupByType(kind); });
}

static void exitMultiDupChangeMap(const Event::MapChange& change) {
    if (state().noJump) return;
    // Without stamina for another run, no lobby opens and no quest goes on; only the windows at
    // the end are raised.
    if (checkStamina()) {
        // If the team goes on, both values are false and its data is requested below. If not, both
        // are true.
        kept<AutoJoinPause>() = {.isOn = !dupInfo().MultiContinue, .isInOldTeam = !dupInfo().MultiContinue};
        if (guideInfo().isDuringNewGuide() || hasPassedQuestDungeon()) GuideInterface::continueRunTask();
        else openLobby([kind = kindOfMap(change.oldMapId)] { ShowDupByType(kind); });
        if (dupInfo().MultiContinue) RequsetMutilPlayerDupMyTeamInfo();
    }
    // Comes after the lobby, which would otherwise cover the result. The window for quick use is
    // raised last and so lies above both.
    if (std::exchange(record().dupComplete, false)) bringToTop(Screen::DupSuccessUI);
    bringToTop(Screen::ItemFastUseUI);
}

static void followGuildDup(const Event::MapChange& change) {
    if (change.mapType == MAP_TYPE_GUILD_DUPLICATE) {
        onHook().startUnlessStopped(1);
        GuildInterface::closeGuildUI();
        openOnce(Screen::GuildDupTraceUI);
    } else if (change.oldMapType == MAP_TYPE_GUILD_DUPLICATE) {
        // DupFailed is still set at this point, because followAdvice() runs after this function.
        // The suggested screen then takes the place of the guild's page.
        if (state().noJump || state().DupFailed) return;
        openLobby([] { uiManager().openUI(Screen::GuildDupUI); });
    }
}

// After a lost connection, the player hears of his defeat at home. Then there is no change of map to wait for.
void leaveForAdvice(int promptId) {
    const DupDefine::DupAdvice* advice = DupDefine::DupRecommend(promptId);
    // An advice without a way, as in the last row of the table, does nothing: the player isn't
    // even taken out of the dungeon.
    if (!advice || advice->way == 0) return;
    if (MapTypeUtil::isInDup()) {
        dupExit();
        state().noJump = state().DupFailed = true;
        state().FaildDupType = promptId;
    }
    gainWays().go(advice->way);
}

// The advice needs no test for nullptr: leaveForAdvice() sets DupFailed only after it has found
// one with a way. Clearing the flag in the same step makes the screen open once.
static void followAdvice() {
    if (std::exchange(state().DupFailed, false)) gainWays().go(DupDefine::DupRecommend(state().FaildDupType)->way);
}

static bool mayFlyFrom(int mapId) {
    return conf::scene().at(mapId).teleportflag != 0 && !sceneProxy().getPlayerIsConvoying();
}

// Going from one solo dungeon straight into another isn't leaving, so no lobby opens in between.
static bool leaves(const Event::MapChange& change, BattleDefine::MapType dungeon) {
    return change.oldMapType == dungeon && change.mapType != dungeon;
}

static void onMapChange(const Event::MapChange& change) {
    constexpr auto alone = MAP_TYPE_DUPLICATE, inTeam = MAP_TYPE_CROSS_MUL_DUPLICATE;
    state().reset();
    // After a return to the same map, the question about leaving, the dungeon's id and the guided
    // note all stay as they were.
    if (!change.isReturn) {
        if (change.oldMapType == alone || change.oldMapType == inTeam) closeTips(leaveQuestion);
        int dupId = getDupIdByMapId(change.mapId).value_or(0);
        int guidedTo = std::exchange(state().guidedTo, 0);
        // In a town both numbers are 0 and would match, so the id is tested first. Only arriving
        // in the very dungeon that was noted counts as guided.
        record().setDupId(dupId, dupId != 0 && dupId == guidedTo);
    }

    if (leaves(change, alone)) exitDupChangeMap(change);
    // Taken out before the request, so that the floor is asked for once; 0 means that there is
    // none.
    if (int floor = std::exchange(record().floorAfterReconnect, 0)) RequsetJoinDup(floor);
    if (leaves(change, inTeam)) exitMultiDupChangeMap(change);
    if (leaves(change, alone) || leaves(change, inTeam))
        eventBus().dispatch(Event::RefreshDupStamina{checkStaminaOverflow()});
    // Must follow exitMultiDupChangeMap(), which still needs the note to keep the lobby closed.
    if (change.mapType != alone) state().noJump = false;

    if (change.mapType == alone || change.mapType == inTeam) enterDupChangeMap(change);
    // A player who waits with a team gives up his place when he comes to a map that he can't fly
    // from, or while he is escorting.
    if (change.mapType != inTeam && dupInfo().isShowMatchingState() && !mayFlyFrom(change.mapId)) ExitMultiDupTeam();
    followGuildDup(change);
    // Must stay behind the exits above: they test DupFailed, which this call clears.
    followAdvice();

    // dupExit() has already sent this event if the player asked to leave, so listeners can get it
    // twice for one run.
    if (change.mapType == MAP_TYPE_NORMAL && !isOpenWorld(change.oldMapType)) eventBus().dispatch(Event::DupExit{});
}

static void onMapChangeEnd(const Event::MapChangeEnd& change) {
    if (!CheckInDupScene() || change.oldMapId == 0 || change.isReturn()) return;
    network().sendMsg(CS_DUP_CHANGEMAP_END{getDupId()});
}

// ---- a login, maybe inside a dungeon

static void resumeRun(int dupId) {
    if (CheckInMultiDup()) {
        openOnce(Screen::DupMultPlyerTraceUI);
        uiManager().closeUI(Screen::DupUI);
    } else if (MapTypeUtil::isInMapType(MAP_TYPE_DUPLICATE)) {
        eventBus().dispatch(Event::ShowDupTrace{});
        // The two tutorials count as guided whatever was known before the login, so this overrides
        // the value that setDupId() has just been given.
        if (dupId == DupDefine::GuideSkill3Dup || dupId == DupDefine::GuideXPDup) record().isGuideDup = true;
    } else {
        // Neither a solo nor a team map, so auto-fight isn't started and no event is sent.
        return;
    }
    // No answer to a request comes after a login, so the event that onSCDupApply() would send is
    // sent here.
    eventBus().dispatch(Event::DupApply{dupId});
    onHook().startUnlessStopped(1);
}

static void sayIfPlaceIsLost() {
    constexpr int textPlaceLost = 50120012;
    if (!dupInfo().isShowMatchingState()) say(textPlaceLost);
}

static void onEnterGameEnd(const Event::EnterGameEnd& entry) {
    DupInfo& info = record();
    info.advanceRedDot = info.vipRedDot = true;
    // These values must be read before clearData(), which starts the data afresh after a lost
    // connection.
    int before = info.getDupId();
    bool wasInTeam = getDupType(before) == DupType::MATCH, wasGuided = info.isGuideDup;
    bool waitsWithTeam = entry.isRelogin && info.isShowMatchingState();
    if (entry.isRelogin) info.clearData();
    // Runs when the server has answered about the team. Only then does an absent team mean that
    // the place is lost; right after clearData() it would prove nothing.
    auto onTeamTold = [waitsWithTeam] {
        if (waitsWithTeam) sayIfPlaceIsLost();
    };
    // Also for a player who had no team: he may have joined one just as the connection was lost.
    if (entry.isRelogin) network().sendMsg(CS_MUTIL_DUP_MY_TEAM{}, onTeamTold);

    if (std::optional<int> dupId = getDupIdByMapId(master().getCurMapId())) {
        // The guided mark survives only if the player is still in the dungeon where he was before.
        info.setDupId(*dupId, wasGuided && *dupId == before);
        resumeRun(*dupId);
    } else if (MapTypeUtil::isInMapType(MAP_TYPE_NORMAL)) {
        // The team's run ended while the player was away. He gets its lobby, with the pause on so
        // that he isn't simply put into the next run.
        if (entry.isRelogin && wasInTeam) {
            kept<AutoJoinPause>() = {.isOn = true, .isInOldTeam = true};
            ShowDupByType(DupType::MATCH);
        }
        closeTraces();
        eventBus().dispatch(Event::DupShowMatch{false});
    }
}

// ---- the way out

static void walkToExit() {
    const SceneExit* exit = state().openExit;
    if (exit) sceneProxy().playerMoveTo(master().getCurMapId(), {exit->posx, exit->posy}, {.fly = false});
}

static void onSCDupChangeMap(const SC_DUP_CHANGE_MAP&) {
    const SceneRow* map = conf::scene().find(master().getCurMapId());
    // The last exit of the map counts. On a map without exits the pointer stays null and nobody
    // walks.
    if (map && !map->exits.empty()) state().openExit = &map->exits.back();
    walkToExit();
}

// If auto-fight is started again after the exit has opened, the player sets off for it once more.
static void onHookStart(const Event::OnHookStart&) {
    if (sceneProxy().getCurMapType() == MAP_TYPE_DUPLICATE) walkToExit();
}

static void stopTimers(const Event::BackLogin&) { state().reset(); }

void addEntry(Client& client) {
    client.on(onSCDupApply);
    client.on(onSCDupEnterCountdown);
    client.on(onSCDupChangeMap);
    client.hear(stopTimers);
    client.hear(onMapChange);
    client.hear(onMapChangeEnd);
    client.hear(onEnterGameEnd);
    client.hear(onHookStart);
}

}
