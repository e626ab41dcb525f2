/*
 * Connects the quiz to the rest of the client: packets and events change ExamInfo here, and most
 * packets are then passed on to the screens as events of their own. Opening the quiz is a round
 * trip: openExamUI only sends requests and sets isOpenui, and onSCExamInfo opens the screen when
 * the state arrives. For a screen that is already open, the same packet leads to a request for the
 * pending question. The feature at the end also lists the quiz with the activities, the daily
 * plays and the ways to gain items.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/Offline.h"
#include "core/ui/Helpers.h"
#include "modules/exam/ExamInfo.h"
#include "modules/exam/ui/ExamRankAwardUI.h"
#include "modules/exam/ui/ExamUI.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "modules/playHall/DailyPlays.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"

// ---- for other features

bool ExamInterface::openExamUI() {
    if (!Item::checkFuncOpenOrSay(EXAM, ENTRY_PLAY_EXAM) || sayIfOffline()) return false;
    // Both requests pass true because each overwrites isOpenui: false in the second would cancel
    // the opening.
    examInfo().RequsetExpInfo(true);
    examInfo().RequestExamRankList(true);
    return true;
}

bool ExamInterface::checkExamRedFlag() {
    if (!Gate().func(EXAM).entry(ENTRY_PLAY_EXAM).ok()) return false;
    const ExamInfo& info = examInfo();
    // An award that is ready keeps the dot red even after the quiz has closed.
    return (info.activityIsOn && info.residueSubNum > 0) || info.awardStatus == ExamAward::ready;
}

bool ExamInterface::checkInOpenTime() { return playHallInfo().hasBegun(ACTIVITY_ID::EXAM); }

// Before the first SC_EXAM_INFO the default residueSubNum of 10 would read as 20 answered
// questions; activityIsOn is still false then, so the player counts as not having begun.
static bool hasNotBegun() { return !examInfo().activityIsOn || examInfo().getCurrentQuestionCount() == 0; }

static DailyPlayState stateOfExam() {
    return {.isRunning = ExamInterface::checkInOpenTime(),
            .isCompleted = examInfo().activityIsOn && examInfo().residueSubNum == 0,
            .isRed = ExamInterface::checkExamRedFlag()};
}

// ---- when to request the quiz

static void askForQuiz(const Event::EnterGameStart&) { examInfo().RequsetExpInfo(false); }

// Updates the red dot when the quiz opens or closes.
static void onActivityChange(const Event::ActivityDataRefresh& change) {
    bool concernsQuiz = contains(change.data, ACTIVITY_ID::EXAM, &ActivityStateRecord::id);
    if (concernsQuiz && !uiManager().isUIOpened(Screen::ExamUI)) examInfo().RequsetExpInfo(false);
}

static void onNewDay(const Event::PassDay&) {
    // Only the flag is cleared: rankList keeps its old rows until the next SC_EXAM_RANK replaces
    // them.
    examInfo().hasRanking = false;
    examInfo().RequsetExpInfo(false);
}

// After a reconnect the open quiz requests its state again, in case an answer was lost.
static void onEnterGameEnd(const Event::EnterGameEnd& entered) {
    auto* screen = uiManager().opened<ExamUI>();
    if (!entered.isRelogin || !screen) return;
    screen->refreshQuestionInfoByReLogin();
    // True although the screen is open: onSCExamInfo requests the pending question only if
    // isOpenui is set.
    examInfo().RequsetExpInfo(true);
    examInfo().RequestExamRankList(true);
}

// ---- packets

static void tellHall() { eventBus().dispatch(Event::DailyPlayRedUpdate{{ACTIVITY_ID::EXAM}}); }

static void onSCExamInfo(const SC_EXAM_INFO& data) {
    auto* screen = uiManager().opened<ExamUI>();
    if (!screen) examInfo().onCounted();  // a closed quiz doesn't repeat a lost answer's question
    // Must follow onCounted: initInfo would otherwise count a pending answer on top of the
    // server's numbers.
    examInfo().initInfo(data);
    // Goes out before the screen is opened below, so a new ExamUI must take its state from
    // examInfo().
    eventBus().dispatch(Event::RefreshExamInfo{});
    if (examInfo().isOpenui && !screen) uiManager().openUI(Screen::ExamUI);
    // `screen` was read before openUI, so this request is made only for a screen that was open
    // when the packet came.
    if (examInfo().isOpenui && screen && (examInfo().isOldQuestion || screen->waitsForQuestion()))
        ExamInfo::RequsetSubInfo();
    tellHall();
}

static void onSCExamQuestion(const SC_EXAM_QUESTION& data) {
    examInfo().initTipic(data);
    eventBus().dispatch(Event::RefreshExamQuestion{});
}

static void onSCExamAnswer(const SC_EXAM_ANSWER& data) {
    // From here on the server's numbers include the answer, and the next initInfo must not add it
    // again.
    examInfo().onCounted();
    examInfo().currentSubScore = data.subScore;
    examInfo().currentAwardExp = data.awardExp;
    eventBus().dispatch(Event::RefreshExamAnswer{});
    // Comes after the event, so that points which a listener has added to totalscore reach the own
    // row at once. With an unchanged total it does nothing.
    examInfo().updateSelfRank();
}

static void onSCExamRank(const SC_EXAM_RANK& data) {
    examInfo().initRank(data);
    eventBus().dispatch(Event::RefreshExamRank{});
}

static void onSCExamGetAward(const SC_EXAM_GET_AWARD& data) {
    constexpr int textFame = 50123001;
    // Takes the red dot away without waiting for the server. `none` lasts until the next
    // SC_EXAM_INFO reports the award as taken.
    examInfo().awardStatus = ExamAward::none;
    say(textFame, data.amount);
    if (uiManager().isUIOpened(Screen::ExamUI)) examInfo().RequsetExpInfo(true);  // shows the award's box as empty
    tellHall();
}

static const Feature exam("exam", [](Client& client) {
    client.hear(askForQuiz);
    client.hear(onEnterGameEnd);
    client.hear(onActivityChange);
    client.hear(onNewDay);
    client.on(onSCExamInfo);
    client.on(onSCExamQuestion);
    client.on(onSCExamAnswer);
    client.on(onSCExamRank);
    client.on(onSCExamGetAward);
    client.uiManager.add<ExamUI>(Screen::ExamUI, {.layout = "exam/ExamSkin", .isFullScreen = true});
    client.uiManager.add<ExamRankAwardUI>(Screen::ExamRankAwardUI,
                                          {.foreground = Foreground::presentation, .layout = "exam/ExamScoreRankSkin"});
    // The entries from here on share openExamUI, so its checks apply whichever way the player
    // comes.
    activities().add({ACTIVITY_ID::EXAM}, {.go = ExamInterface::openExamUI, .wantsNotice = hasNotBegun});
    dailyPlays().add(ACTIVITY_ID::EXAM, {.state = stateOfExam, .go = ExamInterface::openExamUI});
    gainWays().add(89, [](int) { return ExamInterface::openExamUI(); });
});
