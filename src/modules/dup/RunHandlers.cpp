/*
 * Follows a dungeon run on the client, from the goals during the fight to its result. The trace
 * handlers turn the packets of most kinds into one common event, Event::DupTrace, and send
 * Event::ShowDupTrace before it so that the panel is open. When a run is complete, onSCDupComplete
 * marks this in the record and tells the server; the result packets then lead to a result window,
 * an award popup or the way out, and a defeat leads to DupFailUI. The record also holds the wave
 * numbers of the experience dungeon, which the trace handler compares to notice a new wave.
 */
#include "config/ItemDefine.h"
#include "config/MonsterRow.h"
#include "config/SceneRow.h"
#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/dup/DupLogic.h"
#include "modules/dup/trace/DupTraceUI.h"
#include "modules/guide/GuideOverlays.h"
#include "modules/item/AwardPopups.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/LoginProtocol.h"

namespace Dup {

static constexpr int textRedMonsterComes = 132401, secondsToLeaveTutorial = 3;

// ---- inside

static void onSCDupPlayPlot(const SC_DUP_PLAY_PLOT& plot) { GuideInterface::showWordTips(2, 2, plot.textId); }

static void onSCDupMonsterTip(const SC_DUP_MONSTER_TIP& tip) {
    // A monster without a row says nothing.
    if (const MonsterRow* row = sceneProxy().getMonsterConfig(tip.monster)) {
        GuideInterface::showBossTalkUI(*row, tip.textId);
    }
}

static void onAddSceneDrops(const Event::AddSceneDrops& drops) {
    Awards things;
    for (auto [itemTId, count] : drops.list) {
        // Bound gold is left out of the list of dropped items. The list is passed on even if
        // nothing else was dropped.
        if (itemTId != DROP_BINDGOLD_TID) things.push_back({int(itemTId), count});
    }
    record().refreshDropItemData(things);
}

// ---- the goals

// After a reconnect, the player may be on the tower's next floor, while the panel still shows the previous one.
static void ShowDupTrace(const Event::ShowDupTrace&) {
    const DupTraceUI* panel = uiManager().opened<DupTraceUI>();
    if (!panel || panel->dupId() != getDupId()) openIfRegistered(Screen::DupTraceUI);
}

// The order matters: the first event opens the panel if necessary, and the second fills it. The
// other way round, a panel that has just been opened would have missed the goals.
static void showTrace(const Event::DupTrace& trace) {
    eventBus().dispatch(Event::ShowDupTrace{});
    eventBus().dispatch(trace);
}

static void onSCDupStoryTrace(const SC_DUP_STORY_TRACE& packet) { showTrace({packet.ts, packet.trace}); }
static void onSCDupAdvanceTrace(const SC_DUP_ADVANCE_TRACE& packet) { showTrace({packet.ts, packet.trace}); }

static void onSCDupVipTrace(const SC_DUP_VIP_TRACE& packet) {
    // The packet describes a single boss, so it becomes a list with one goal.
    showTrace({packet.ts, {{.bossId = packet.bossId, .state = packet.state}}});
}

static void onSCDupStressTrace(const SC_DUP_STRESS_TRACE& packet) {
    eventBus().dispatch(Event::ShowDupTrace{});
    // The packet brings only the time, so the boss comes from the row of the current floor.
    // Without a row the panel opens, but no goals are sent.
    const DupPressureRow* floor = conf::dup_pressure().find(getDupId());
    if (floor) eventBus().dispatch(Event::DupTrace{packet.ts, {{.bossId = floor->boss_id}}});
}

static void onSCDupAdvanceStarInfo(const SC_DUP_ADVANCE_STAR_INFO& packet) {
    eventBus().dispatch(Event::DupAdvanceStarRefreshTime{packet.dupId, packet.dupStarSummary});
}

// The client itself notices the end of these tutorial dungeons. With goals at 3 of 3 and 1 of 2 it
// only updates the panel; once the second is at 2 of 2, it shows the victory and calls dupExit
// three seconds later.
static void showTutorialTrace(const Event::DupTrace& event) {
    showTrace(event);
    auto isDone = [](const DupGoal& goal) { return goal.killedNum >= goal.demandNum; };
    if (!std::ranges::all_of(event.trace, isDone)) return;
    uiManager().openUI(Screen::DupVictoryUI);
    laterOnThisMap(secondsToLeaveTutorial, dupExit);
}

static void onSCDupXpTrace(const SC_DUP_XP_TRACE& packet) { showTutorialTrace({packet.ts, packet.trace}); }
static void onSCDupSkill3Trace(const SC_DUP_SKILL3_TRACE& packet) { showTutorialTrace({packet.ts, packet.trace}); }

static void onSCDupExpTrace(const SC_DUP_EXP_TRACE& packet) {
    DupInfo& info = record();
    info.expDupInfo.enterWave = packet.enterWave;
    showTrace({packet.ts, packet.trace, packet.wave, packet.enterWave});
    // A trace can repeat the same wave, as kills also cause one. Only a new wave removes the
    // countdown, because what it was counting down to has begun.
    if (info.expDupInfo.lastExpWave != packet.wave) {
        info.expDupInfo.lastExpWave = packet.wave;
        removeCDUI();
    }
    // 0 means that no quest is waiting. With a goal of 10, wave 10 isn't enough: the report is
    // sent when wave 11 shows that 10 is done. The goal is cleared first, so later traces don't
    // report it again.
    if (info.dupExpEndWave > 0 && info.dupExpEndWave < packet.wave) {  // the quest has reached its goal
        info.dupExpEndWave = 0;
        network().sendMsg(CS_DUP_EXP_REPORT{});
    }
}

static void onSCDupExpNextwave(const SC_DUP_EXP_NEXTWAVE& next) {
    eventBus().dispatch(Event::DupExpNextWave{next.wave});
    // The wave is announced in any case; the warning appears only before a boss.
    if (next.isBoss == 1) uiManager().openUI(Screen::DupWarningUI);
}

static void onSCGuildexpTrace(const SC_GUILDEXP_TRACE& packet) { eventBus().dispatch(Event::GuildDupTrace{packet}); }

// The kills in the couples' dungeon count for two goals: the woman's monsters, and the man's.
static void onSCDupMarryTrace(const SC_DUP_MARRY_TRACE& packet) {
    // The total is split evenly between the two goals: a total of 20 demands 10 kills for each.
    int max = conf::systemParam(DupDefine::paramMarryKills);
    std::map<int, DupGoal> bySex;
    for (const MarryKills& kills : packet.monsterList) {
        const MonsterRow* monster = conf::monster().find(kills.monId);
        if (!monster) continue;
        // The first monster of a sex creates the goal and gives it its bossId. Further monsters of
        // that sex find the goal and only add their kills, so counts of 4 and 3 make 7.
        DupGoal& goal =
            bySex.try_emplace(monster->sex, DupGoal{.bossId = kills.monId, .demandNum = max / 2}).first->second;
        goal.killedNum += std::min(kills.killCnt, max);
    }
    std::vector<DupGoal> goals;
    // Fixes the order, the woman's goal before the man's, whatever the order in the packet. A sex
    // without monsters gets no goal. The goals that the server sends ready-made follow after
    // these.
    for (int sex : {SEX_WOMAN, SEX_MAN}) {
        if (auto* goal = findIn(bySex, sex)) goals.push_back(*goal);
    }
    goals.insert(goals.end(), packet.trace.begin(), packet.trace.end());
    showTrace({packet.ts, goals});
}

// Given to the countdown window as a callback. The type is checked when it is called, since the
// player may have left the dungeon by then.
void showMarryHint() {
    constexpr int hintImage = 10036;
    if (getDupType(getDupId()) == DupType::MARRY) GuideInterface::showTaskwordImg(3, 1, hintImage);
}

static void onSCDupMarryRedMon(const SC_DUP_MARRY_RED_MON& red) {
    ServerTime now = gameClock().getServerTime();
    // Once the monster is here, the warning takes the place of the countdown. While it is still
    // coming, a countdown opens only if its time lies ahead and none is open, so a repeated packet
    // doesn't start a second one.
    if (red.state == RedMonsterState::here) {
        removeCDUI();
        uiManager().openUI(Screen::DupWarningUI);
    } else if (red.state == RedMonsterState::coming && now < red.time && !uiManager().isUIOpened(Screen::DupCDUI)) {
        uiManager().openUI(Screen::DupCDUI, {textRedMonsterComes, int((red.time - now) % 60), false, showMarryHint});
    }
}

// ---- the end

static void onSCDupComplete(const SC_DUP_COMPLETE&) {
    onHook().stopOnHook();
    // The run is over, so the question whether to leave it has lost its meaning.
    closeTips(leaveQuestion);
    eventBus().dispatch(Event::DupEnd{});
    record().dupComplete = true;
    record().hasUnclaimedResult = false;  // an earlier result may have closed without a claim
    // In the tower the client asks for the award itself, before it reports that the run is
    // complete. In other dungeons only that report is sent.
    if (isInTower()) network().sendMsg(CS_DUP_GET_RESULT_AWARD{getDupId(), 1});
    network().sendMsg(CS_DUP_EXIT_COMPLETE{});
}

// This packet and the next differ in name only: both end in dupReport with the dungeon and its
// awards.
static void onSCDupResultAward(const SC_DUP_RESULT_AWARD& result) { dupReport(result.dupId, result.awards); }
static void onSCDupReport(const SC_DUP_REPORT& result) { dupReport(result.dupId, result.awards); }
static void onSCDupFlop(const SC_DUP_FLOP& cards) { openIfRegistered(Screen::DupAdvanceCardUI, cards); }

// If the connection was lost at the end of the run, the player is at home when he hears of it.
static void showWaveResult(DupType kind, int dupId, int wave, const Awards& awards) {
    // Inside, awards open the result window, and without awards the player leaves at once, as
    // there is nothing to show. Elsewhere, awards appear in a simple popup, and without awards
    // nothing happens.
    bool isInside = CheckInDupScene();
    if (isInside && awards.empty()) dupExit();
    else if (isInside) showDupSuccessUI({DupResult::Mode::fight, kind, dupId, {{awards}}, wave});
    else if (!awards.empty()) showAwards({.awards = awards});
}

static void onSCDupExpReport(const SC_DUP_EXP_REPORT& report) {
    // The packet names no dungeon, so the fixed id of the experience dungeon is used. The guild's
    // report below does the same with its own id.
    showWaveResult(DupType::EXP, DupDefine::EXP_DUP_ID, report.wave, report.awards);
}

static void onSCGuildExpReport(const SC_GUILD_EXP_REPORT& report) {
    showWaveResult(DupType::GuildDup, DupDefine::Guild_DupID, report.wave, report.awards);
}

static void onSCDupSweepResult(const SC_DUP_SWEEP_RESULT& sweep) {
    // Needed for the call of back() below, which must not be made on an empty list.
    if (sweep.results.empty()) return;
    // The advance kinds share one look in the result window, except ADVANCElingqi, which keeps its
    // own kind. Other kinds are passed on unchanged. If several dungeons were swept, the window
    // gets the id of the last one.
    bool isShownAsAdvance = isAdvanceKind(sweep.kind) && sweep.kind != DupType::ADVANCElingqi;
    DupType kind = isShownAsAdvance ? DupType::ADVANCE : sweep.kind;
    showDupSuccessUI({DupResult::Mode::wipe, kind, sweep.results.back().dupId, sweep.results, sweep.number});
}

// The window opens even if the server sends no advice. A countdown still running belongs to the
// lost run and is removed.
static void onSCDupExitPrompt(const SC_DUP_EXIT_PROMPT& defeat) {
    closeTips(leaveQuestion);
    std::vector<int> advice;
    for (const DupPrompt& prompt : defeat.prompts) advice.push_back(prompt.promptId);
    uiManager().openUI(Screen::DupFailUI, advice);
    removeCDUI();
}

// `on` takes packets from the server, `hear` takes events from within the client. ShowDupTrace is
// such an event: showTrace and the tower's handler send it, and the function of the same name
// answers it.
void addRunHandlers(Client& client) {
    client.on(onSCDupPlayPlot);
    client.on(onSCDupMonsterTip);
    client.hear(onAddSceneDrops);

    client.hear(ShowDupTrace);
    client.on(onSCDupStoryTrace);
    client.on(onSCDupAdvanceTrace);
    client.on(onSCDupVipTrace);
    client.on(onSCDupStressTrace);
    client.on(onSCDupAdvanceStarInfo);
    client.on(onSCDupXpTrace);
    client.on(onSCDupSkill3Trace);
    client.on(onSCDupExpTrace);
    client.on(onSCDupExpNextwave);
    client.on(onSCGuildexpTrace);
    client.on(onSCDupMarryTrace);
    client.on(onSCDupMarryRedMon);

    client.on(onSCDupComplete);
    client.on(onSCDupResultAward);
    client.on(onSCDupReport);
    client.on(onSCDupFlop);
    client.on(onSCDupExpReport);
    client.on(onSCGuildExpReport);
    client.on(onSCDupSweepResult);
    client.on(onSCDupExitPrompt);

    // The client takes no action on these packets. One that gets a handler should leave this list.
    for (const char* unused :
         {"SC_DUP_GET_RESULT_AWARD", "SC_DUP_SWEEP_AWARD_GET", "SC_DUP_CAN_SWEEP", "SC_DUP_STRESS_FIGHT_TIP",
          "SC_DUP_STRESS_TRACE_AWARD", "SC_DUP_STRESS_SWEEP", "SC_DUP_EXP_GUARD_HP", "SC_DUP_EXP_BOSS_DEAD",
          "SC_DUP_EXP_FIGHT_TIP", "SC_GUILD_EXP_NEXTWAVE", "SC_GUILD_EXP_BOSS_DEAD"}) {
        client.network.ignore(unused);
    }
}

}
