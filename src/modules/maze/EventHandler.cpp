/*
 * Connects the client to the maze: it takes in the server's messages, opens and closes windows,
 * and registers the maze with the shared lists of battlefields, activities and daily plays. The
 * messages mostly write into mazeInfo(), from which the checks of MazeInterface answer; a new
 * ranking or a claimed award is also announced by events. A jump needs its order of calls: the
 * request, the server's landing point, the jump, then one report of the landing.
 */
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/LeaveQuestion.h"
#include "core/ui/PopUps.h"
#include "modules/attackCity/ExitCountdown.h"
#include "modules/bag/FastUse.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/maze/MazeInfo.h"
#include "modules/maze/ui/MazeAccountUI.h"
#include "modules/maze/ui/MazeDesUI.h"
#include "modules/maze/ui/MazeRankAwardTipUI.h"
#include "modules/maze/ui/MazeRankUI.h"
#include "modules/maze/ui/MazeTraceUI.h"
#include "modules/maze/ui/MazeUI.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/Battlefields.h"
#include "modules/playHall/DailyPlays.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/WorldNeeds.h"

using namespace MazeInterface;
using ACTIVITY_ID::MAZE1, ACTIVITY_ID::MAZE2;

static bool isInMaze() { return sceneProxy().getCurMapType() == BattleDefine::MAP_TYPE_MAZE; }

static void tellHall() { eventBus().dispatch(Event::DailyPlayRedUpdate{{MAZE1}}); }

// ---- jumps that the server decides on

namespace {

struct PendingLanding : NewAtLogin {
    std::optional<SC_MAZE_FALL_POINT> point;
};

}

static void reqFallPoint(int jumpIndex) {
    // Forgets the point of an earlier jump, so that it can't be reported as the landing of this
    // one while the answer is on its way.
    kept<PendingLanding>().point.reset();
    network().sendMsg(CS_MAZE_FALL_POINT{jumpIndex});
}

static void notifyServerDropPos() {  // the player has landed
    // Takes the point out of the store, so one answer from the server leads to at most one report.
    // A landing without a stored point sends nothing.
    std::optional<SC_MAZE_FALL_POINT> landed = std::exchange(kept<PendingLanding>().point, {});
    if (landed) network().sendMsg(CS_JUMP_ARRIVE{landed->x, landed->y});
}

static void onSCMazeFallPoint(const SC_MAZE_FALL_POINT& landing) {
    sceneProxy().mazeJump({landing.x, landing.y});
    kept<PendingLanding>().point = landing;
}

static void initTransferPoints() {
    for (const MazeJumpRow& row : conf::maze_config().rows()) {
        sceneProxy().pushConfigJumpPoint(
            {.id = row.id, .posx = row.tx, .posy = row.ty, .radius = row.radius, .cid = row.cid, .is_see = row.is_see},
            row.id);
    }
}

// ---- entering and leaving

static void enterMaze() {
    initTransferPoints();
    uiManager().closeUI(Screen::PlayHallUI);
    uiManager().closeUI(Screen::ItemFastUseUI);  // it would cover the mark of the first jump
    uiManager().openUI(Screen::MazeTraceUI);
    onHook().stopOnHook();
}

static void exitMaze() {
    if (mazeInfo().checkHaveAward() && !uiManager().isUIOpened(Screen::MazeRankUI))
        uiManager().openUI(Screen::MazeRankUI);
    uiManager().closeUI(Screen::MazeTraceUI);
    uiManager().closeUI(Screen::AttackCityCDUI);
    // Clears only the progress of the race. The ranking and the awards stay, because the ranking
    // window may just have been opened to show them.
    mazeInfo().resetTraceInfo();
}

static void askForRanking(const Event::EnterGameEnd&) { network().sendMsg(CS_GET_MAZE_RANK{}); }

// When the maze closes, the player leaves it, unless he is looking at his result. Unlike checkMazeOpen(), this
// doesn't ask FuncOpen, which knows no open functions just after a reconnect.
static void onActivityChange(const Event::ActivityDataRefresh&) {
    const PlayHallInfo& hall = playHallInfo();
    // Either slot is enough, but a closed entry outweighs both.
    bool isOn =
        (hall.checkActicityOpen(MAZE1) || hall.checkActicityOpen(MAZE2)) && !master().isClosedEntry(ENTRY_PLAY_MAZE);
    if (isInMaze() && !isOn && !uiManager().isUIOpened(Screen::MazeAccountUI)) reqExitMaze();
}

// ---- the race

static void onSCRealtimeResult(const SC_REALTIME_RESULT& own) {
    mazeInfo().percent = own.percent;
    mazeInfo().stageId = own.stageId;
}

static void onSCGetRealtimeRank(const SC_GET_REALTIME_RANK& live) { mazeInfo().rankData = live.list; }
static void onSCFinalResult(const SC_FINAL_RESULT& end) {
    closeTips(leaveQuestion);
    uiManager().openUI(Screen::MazeAccountUI, end.passTime);
}

// ---- rankings and awards

// Only the ranking tells whether the player has finished already. So the notice of the open maze is shown when the
// ranking has arrived.
static void replayNotice() {
    if (!checkMazeOpen()) return;
    std::vector<ActivityStateRecord> open{{.id = currentSlot(), .state = ACTIVITY_STATE_OPEN}};
    // checkMazeOpen() is also true shortly before the start, so hasBegun() holds the notice back
    // until the slot really runs.
    if (playHallInfo().hasBegun(currentSlot())) PlayHall::onActivityDataRefresh({open});
}

// If the maze closes while the player is fighting elsewhere, the ranking waits until the fight is over.
static void showRankUI() {
    // The first ranking after the login clears the flag, whatever it contains. Only later ones get
    // to the check below.
    if (std::exchange(mazeInfo().firstGetRankData, false)) return;
    auto isDue = [] {
        return !isInMaze() && !checkMazeOpen() && mazeInfo().checkHaveAward() &&
               !uiManager().isUIOpened(Screen::MazeRankUI);
    };
    if (!isDue()) return;
    // isDue() is asked again when the pop-up's turn comes: by then the award may be claimed, the
    // window open or the next slot begun.
    popUps().add({.kind = "maze", .show = [isDue] {
        if (isDue()) uiManager().openUI(Screen::MazeRankUI);
    }});
}

static void onSCGetMazeRank(const SC_GET_MAZE_RANK& data) {
    // Must be read before the new data is stored, because the notice is replayed only on the
    // change from barred to free. After a login no ranking is there, so checkPassMaze() is true; a
    // ranking with a result of 0 makes it false, and the notice follows. With a result of 210 it
    // stays true and nothing is replayed.
    bool wasBarred = checkPassMaze();
    mazeInfo().synMazeRankData(data);
    eventBus().dispatch(Event::MazeRankRefresh{});
    tellHall();
    if (wasBarred && !checkPassMaze()) replayNotice();
    showRankUI();
}

static void onSCTakeAward(const SC_TAKE_AWARD& taken) {
    // The server confirms just the kind of award and sends no new ranking with it, so the state is
    // changed here, before the event tells others to look at it.
    mazeInfo().successGetAward(taken.awardKind);
    eventBus().dispatch(Event::MazeAwardTaken{taken.awardKind});
    tellHall();
}

static DailyPlayState stateOfMaze() {
    return {.isRunning = checkMazeOpen(), .isRed = hasAward(), .hours = PlayHall::hoursOfSlots(MAZE1, MAZE2)};
}

static const Feature maze("maze", [](Client& client) {
    client.on(onSCMazeFallPoint);
    client.on(onSCRealtimeResult);
    client.on(onSCGetRealtimeRank);
    client.on(onSCFinalResult);
    client.on(onSCGetMazeRank);
    client.on(onSCTakeAward);
    client.hear(askForRanking);
    client.hear(onActivityChange);
    UIManager& screens = client.uiManager;
    screens.add<MazeUI>(Screen::MazeUI, {});
    screens.add<MazeRankUI>(Screen::MazeRankUI, {});
    screens.add<MazeRankAwardTipUI>(Screen::MazeRankAwardTipUI, {.foreground = Foreground::presentation});
    screens.add<MazeTraceUI>(Screen::MazeTraceUI, Battlefields::panel);
    screens.add<MazeDesUI>(Screen::MazeDesUI, {}, 3);
    screens.add<MazeAccountUI>(Screen::MazeAccountUI, {.foreground = Foreground::presentation}, 96);
    popUps().addToFights(Screen::MazeTraceUI, Screen::MazeAccountUI);
    battlefields().add({.map = BattleDefine::MAP_TYPE_MAZE,
                        .activity = MAZE1,
                        .enter = enterMaze,
                        .leave = exitMaze,
                        .hidesPkMode = true});
    exitCountdown().add(BattleDefine::MAP_TYPE_MAZE, reqExitMaze);
    worldNeeds().requestMazeJump = reqFallPoint;
    worldNeeds().reportMazeLanding = notifyServerDropPos;
    // Until the first ranking arrives, checkPassMaze() is true and no notice is wanted.
    // replayNotice() makes up for it afterwards.
    activities().add({MAZE1, MAZE2}, {.go = openMazeUI, .wantsNotice = [] {
        return !checkPassMaze();
    }, .mayAdvertise = [] { return checkMazeOpen() && !checkPassMaze(); }});
    dailyPlays().add(MAZE1, {.state = stateOfMaze, .go = openMazeUI});
    gainWays().add(101, [](int) { openMazeUI(); });
});
