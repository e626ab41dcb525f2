/*
 * Plays the quiz through the real screens against a test server, with packets sent directly where
 * the screen would be too slow. The first tests cover a whole quiz, its award and the ranking; the
 * middle ones cover what happens to the open question while the player is idle or looks at
 * something else. Most of the later ones break the connection at awkward moments and check that an
 * answer is counted exactly once, and the last ones cover the change of day and the bands of
 * ranks.
 */
#include "core/base/UserAction.h"
#include "core/ui/Button.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/bag/BagWindow.h"
#include "modules/exam/ExamInfo.h"
#include "modules/funcNotice/FuncNotice.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestWorld.h"

namespace {

const std::string screen = "ExamUI/";

// Starts with the quiz running and half a second for the first packets. Nothing is opened yet, so
// a test can choose how the player comes in.
struct QuizGame : TestWorld {
    QuizGame() {
        begin(ACTIVITY_ID::EXAM);
        run(0.5);
    }
    void open() {
        ExamInterface::openExamUI();
        run(0.5);
    }
    void tap(const std::string& path, double thenWait = 0.3) {
        hand.tap(path);
        run(thenWait);
    }
    void answer(bool rightly) {
        int right = examInfo().getRightAnswerIndex();
        // A wrong tap takes the answer after the right one: 2 gives 3, and 4 goes round to 1. This
        // needs four answers on the screen.
        tap(screen + "selects/select" + std::to_string(rightly ? right : right % 4 + 1), 0.1);
    }
    // The connection is lost before the answer arrives, and the client hasn't noticed yet.
    void answerOverALostConnection() {
        // The right button is worked out before the connection goes, and no time runs between the
        // loss and the click.
        std::string right = "selects/select" + std::to_string(examInfo().getRightAnswerIndex());
        server.dropAll();
        dynamic_cast<Button&>(hand.find(screen + right)).onClick();
    }
    bool isAsked() const { return hand.find(screen + "selects").isVisible(); }
    // Longer than WAIT_NEXT_QUESTION_TIME, so that the next question has arrived and the points
    // are in the totals.
    static constexpr double secondsToNextQuestion = 5.5;
};

}

TEST(Exam, ThirtyAnswersOneOfThemTooLateBringFame) {
    QuizGame game;
    EXPECT_TRUE(ExamInterface::checkExamRedFlag());
    game.open();
    game.tap(screen + "begin");
    ASSERT_TRUE(game.isAsked());
    // Read before the first answer, because the server pays experience with each one.
    std::int64_t exp = master().attributes().exp;
    game.answer(true);
    // Counted by the client itself; the server's answer may still be on its way.
    EXPECT_EQ(examInfo().correctCount, 1);
    game.answer(false);  // a second tap changes nothing
    EXPECT_EQ(examInfo().residueSubNum, 29);
    game.run(QuizGame::secondsToNextQuestion);
    // A right answer earns 10 points, and more for a quick one.
    EXPECT_GT(examInfo().totalscore, 10);
    EXPECT_NE(master().attributes().exp, exp);

    // One second more than answerTime. A question without an answer is used up like a wrong one.
    game.run(31);  // the question's time runs out
    EXPECT_EQ(examInfo().residueSubNum, 28);
    game.run(QuizGame::secondsToNextQuestion);
    while (examInfo().residueSubNum > 0) {
        ASSERT_TRUE(game.isAsked());
        // Every third question is answered wrongly, so that the final text has to tell right
        // answers from answered ones.
        game.answer(examInfo().residueSubNum % 3 != 0);
        game.run(QuizGame::secondsToNextQuestion);
    }
    EXPECT_FALSE(game.isAsked());
    EXPECT_EQ(game.text(screen + "exam/questionText"),
              lang(13708, examInfo().correctCount, examInfo().totalscore, examInfo().totalAwardExp));
    EXPECT_GT(examInfo().selfRank, 0);
    // The rows beside the player's own are bots.
    EXPECT_GT(examInfo().rankList.size(), 10u);

    auto scores = [] {
        std::vector<std::int64_t> all;
        for (const ExamRanked& one : examInfo().rankList) all.push_back(one.score);
        return all;
    };
    game.tap(screen + "close");
    std::vector<std::int64_t> atOnce = scores();
    // Far more than the 120 seconds in which a bot finishes. A score that still grew here could
    // move the player from the rank for which he is paid.
    game.run(900);
    game.open();
    EXPECT_EQ(scores(), atOnce) << "the award is paid for his rank, so everybody must be done before him";
    std::int64_t fame = master().attributes().fame;
    game.tap(screen + "examreward/reward", 2);
    EXPECT_EQ(master().attributes().fame - fame, ExamInfo::getRankReward(examInfo().selfRank));
    EXPECT_FALSE(ExamInterface::checkExamRedFlag());
    // A second claim, sent past the screen. The fame below must not have grown any further.
    game.player.ask(CS_EXAM_GET_AWARD{});
    game.run(0.5);
    EXPECT_EQ(master().attributes().fame - fame, ExamInfo::getRankReward(examInfo().selfRank));
}

TEST(Exam, NoInvitationOnceThePlayerHasBegun) {
    QuizGame game;
    game.open();
    EXPECT_TRUE(activities().wantsNotice(ACTIVITY_ID::EXAM));
    game.tap(screen + "begin");
    game.answer(true);
    game.tap(screen + "close");
    // The quiz is still on, so it is the one counted answer that ends the invitation.
    EXPECT_FALSE(activities().wantsNotice(ACTIVITY_ID::EXAM));
}

TEST(Exam, TheFirstRankBringsTheItemOfItsRow) {
    QuizGame game;
    for (int i = 0; i < ExamDefine::totalQuestionNum; ++i) {
        game.player.ask(CS_EXAM_QUESTION{});
        // The question has to reach the client first, because the next line reads the right answer
        // from there.
        game.run(0.1);
        // No ranking is requested in this test, so no bots have begun: the list is empty, and
        // rankOf gives 0 rows + 1 = rank 1.
        game.player.ask(CS_EXAM_ANSWER{examInfo().question().rightAnswer});
    }
    int prize = conf::exam_rank().at(1).title;
    std::int64_t before = server::countItem(game.player, prize);
    game.player.ask(CS_EXAM_GET_AWARD{});
    EXPECT_EQ(server::countItem(game.player, prize), before + 1);
}

TEST(Exam, TheRankingStartsAnewEachDay) {
    QuizGame game;
    for (int day = 0; day < 2; ++day) {
        uiManager().openUI(Screen::ExamUI);
        game.run(0.5);
        ASSERT_FALSE(examInfo().rankList.empty());
        // The head start of 12 seconds gives a bot three answers.
        EXPECT_LT(examInfo().rankList.front().score, 50);  // everybody has just begun
        game.run(600);
        // After 600 seconds the bots have answered all thirty questions.
        EXPECT_GT(examInfo().rankList.front().score, 200);
        uiManager().closeUI(Screen::ExamUI);
        game.server.command("activity end");
        game.begin(ACTIVITY_ID::EXAM);
        game.run(0.5);
    }
}

TEST(Exam, AReopenedQuizShowsTheSameQuestion) {
    QuizGame game;
    game.open();
    game.tap(screen + "begin");
    std::string question = examInfo().question().question;
    game.run(8);
    game.tap(screen + "close");
    game.open();
    EXPECT_TRUE(game.isAsked());
    EXPECT_EQ(examInfo().question().question, question);
    // Time runs on while the screen is closed: of 30 seconds about 9 are gone.
    EXPECT_NEAR(std::stoi(game.text(screen + "exam/anwerTime")), 21, 2);

    game.tap(screen + "close");
    // Now the question's time runs out while the screen is closed, which costs this one question.
    game.run(40);
    game.open();
    EXPECT_EQ(game.said().back(), lang(13733));
    EXPECT_EQ(examInfo().residueSubNum, 29);
    EXPECT_NE(examInfo().question().question, question);  // the next question follows at once
}

TEST(Exam, BehindAnotherWindowNoFurtherQuestionRunsOut) {
    QuizGame game;
    game.open();
    game.tap(screen + "begin");
    uiManager().openUI(Screen::BagUI, "ALL");
    // Enough time for four questions, but only the one that was open is lost.
    game.run(120);
    EXPECT_EQ(examInfo().residueSubNum, 29);
    uiManager().closeUI(Screen::BagUI);
    game.run(2);
    EXPECT_TRUE(game.isAsked());
    // Less than 5 seconds of the new question have passed, so it was requested only once the bag
    // was closed.
    EXPECT_LT(examInfo().secondsOver(), -25);
}

TEST(Exam, ANewFunctionIsPresentedBetweenTwoQuestions) {
    QuizGame game;
    game.open();
    game.tap(screen + "begin");
    {
        UserAction::ByItself byItself;
        FuncNotice::openFunctionNoticeFinishUI({.showId = MOUNT_HORSE});
    }
    game.run(3);
    // The notice waits for as long as the question is open.
    EXPECT_FALSE(uiManager().isUIOpened("FunctionNoticeFinishUI"));
    game.answer(true);
    // Falls into the pause of 3 seconds before the next question.
    game.run(1);
    EXPECT_TRUE(uiManager().isUIOpened("FunctionNoticeFinishUI"));
}

TEST(Exam, AnIdlePlayerLosesFewQuestions) {
    QuizGame game;
    game.logIn();
    game.open();
    game.tap(screen + "begin");
    // Time for twenty questions of 30 seconds; at most five may be lost.
    game.run(600);
    EXPECT_GE(examInfo().residueSubNum, 25);
    game.tap("640,700", 2);
    // The tap has brought a fresh question with nearly all its time.
    EXPECT_LT(examInfo().secondsOver(), -25);
}

TEST(Exam, ALateResponseDoesNotOpenAClosedQuiz) {
    QuizGame game;
    game.open();
    game.server.switches.slow = 0.5;
    // Reading the list empties it, so the count below holds only what is sent from here on.
    game.sent<CS_EXAM_INFO>();
    ExamInterface::openExamUI();
    // Closes the screen while the response is still on its way.
    game.tap(screen + "close", 0.1);
    ASSERT_EQ(game.sent<CS_EXAM_INFO>().size(), 1u);
    game.run(1);
    // The response finds no screen and would open one if isOpenui were still set; closing has to
    // clear it.
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ExamUI));
}

TEST(Exam, AfterADisconnectTheQuestionIsUnchangedAndItsAnswerCounts) {
    QuizGame game;
    game.logIn();
    game.open();
    game.tap(screen + "begin");
    const std::vector<std::string> shown = examInfo().question().answers;
    // The server shuffles the answers at each sending, and one shuffle could give the same order
    // by chance. Three make it unlikely that the test passes without initTipic keeping the order.
    for (int i = 0; i < 3; ++i) {
        game.reconnect();
        game.run(2);
        EXPECT_EQ(examInfo().question().answers, shown);
    }
    game.answerOverALostConnection();
    game.run(3);
    EXPECT_EQ(examInfo().correctCount, 1);
    EXPECT_EQ(examInfo().residueSubNum, 29);
    game.run(QuizGame::secondsToNextQuestion);
    EXPECT_GT(examInfo().totalscore, 10);
    // The answer went through after the reconnect, and the quiz has moved on to another question.
    EXPECT_NE(examInfo().question().answers, shown);
}

TEST(Exam, ALongDisconnectCostsOnlyTheOpenQuestion) {
    QuizGame game;
    game.logIn();
    game.open();
    game.tap(screen + "begin");
    game.reachable = false;
    game.server.dropAll();
    // Longer than answerTime, so the open question is lost, but not long enough for a second one.
    game.run(40);
    game.reachable = true;
    game.run(10);
    EXPECT_EQ(examInfo().residueSubNum, 29);
    // The next question was asked after the return: less than 15 of its seconds have passed.
    EXPECT_LT(examInfo().secondsOver(), -15);
}

TEST(Exam, ATapDuringAReconnectIsNoAnswer) {
    QuizGame game;
    game.open();
    game.tap(screen + "begin");
    network().isEnterGame = false;
    game.answer(false);
    EXPECT_EQ(std::ranges::count(game.said(), lang(68030)), 1);
    // The tap must not be counted by the client either, or the next right answer would be the
    // second.
    EXPECT_EQ(examInfo().residueSubNum, 30);
    network().isEnterGame = true;
    game.answer(true);
    EXPECT_EQ(examInfo().correctCount, 1);
}

TEST(Exam, ADisconnectCountsNoAnswerTwice) {
    QuizGame game;
    game.logIn();
    game.open();
    game.tap(screen + "begin");
    game.answer(true);
    // Within the pause after the answer, when its points may still be separate from the totals.
    game.run(1);
    game.reconnect();
    game.run(2);
    std::int64_t shown = examInfo().totalscore;
    EXPECT_GT(shown, 0);
    examInfo().RequsetExpInfo(true);
    game.run(0.5);
    // The reply replaces the totals and forgets the latest points, so they aren't added a second
    // time.
    EXPECT_EQ(examInfo().totalscore, shown);
}

// The server may send the player's score just before it gets his answer, and again after the reconnect.
TEST(Exam, AnAnswerCountsOnceWhateverTheServerSendsMeanwhile) {
    QuizGame game;
    game.logIn();
    game.open();
    game.tap(screen + "begin");
    // The answer gets no reply and stays in uncounted_.
    game.server.switches.silent = true;
    game.answer(true);
    for (int times = 0; times < 2; ++times) {
        // The server still counts 30 left with the question open. initInfo takes off the pending
        // answer each time, and the second packet must not take off another.
        game.receive(SC_EXAM_INFO{.residueSubNum = 30, .activityIsOn = 1, .isOldQuestion = 1});
        EXPECT_EQ(examInfo().residueSubNum, 29);
        EXPECT_EQ(examInfo().correctCount, 1);
    }
    game.server.switches.silent = false;
    game.reconnect();
    game.run(1);
    // Now the numbers come from the server itself and must agree with what the client showed.
    EXPECT_EQ(examInfo().residueSubNum, 29);
    EXPECT_EQ(examInfo().correctCount, 1);
}

TEST(Exam, ALateAnswerAfterADisconnectIsNotRight) {
    QuizGame game;
    game.logIn();
    game.open();
    game.tap(screen + "begin");
    game.answerOverALostConnection();
    game.reachable = false;
    // The client counts the answer as right at once, without the server.
    EXPECT_EQ(examInfo().correctCount, 1);
    // More than the 30 seconds of the question and the 3 for the network, so the server takes the
    // answer as wrong.
    game.run(40);
    game.reachable = true;
    game.run(10);
    EXPECT_EQ(examInfo().residueSubNum, 29);
    // The question stays used up, but the client has to take back its right answer.
    EXPECT_EQ(examInfo().correctCount, 0);
}

TEST(Exam, TheLastAnswerIsResentAfterADisconnect) {
    QuizGame game;
    game.logIn();
    // Answers 29 questions wrongly by packets alone, which leaves one for the screen.
    for (int i = 1; i < ExamDefine::totalQuestionNum; ++i) {
        game.player.ask(CS_EXAM_QUESTION{});
        game.player.ask(CS_EXAM_ANSWER{"error"});
    }
    game.open();
    game.tap(screen + "begin");
    game.answerOverALostConnection();
    game.run(3 + QuizGame::secondsToNextQuestion);
    EXPECT_EQ(examInfo().residueSubNum, 0);
    // The 29 others were wrong, so this one is the answer given over the lost connection.
    EXPECT_EQ(examInfo().correctCount, 1);
    EXPECT_FALSE(game.isAsked());
    // With all thirty answered the award is due while the quiz is still on.
    EXPECT_EQ(examInfo().awardStatus, ExamAward::ready);
}

TEST(Exam, AnUnclaimedAwardComesByMailTheNextDay) {
    QuizGame game;
    game.open();
    game.tap(screen + "begin");
    game.answer(true);
    game.run(1);
    uiManager().closeUI(Screen::ExamUI);
    // One day in seconds. The single answer above is enough for a rank, which newDay turns into a
    // debt.
    game.server.skip(86400);
    game.run(2);
    // Exactly one mail, although payOwed runs on entering as well as on a new day.
    EXPECT_EQ(game.mailed(50123002).size(), 1u);
    ExamInterface::openExamUI();
    game.run(0.5);
    EXPECT_EQ(examInfo().residueSubNum, 30);
    EXPECT_EQ(examInfo().totalscore, 0);
}

// The quiz closes after one answer. The player opens it again, and stays until the next day.
TEST(Exam, AClosedQuizShowsTheResultUntilMidnight) {
    constexpr int textProgress = 13727;
    QuizGame game;
    game.open();
    game.tap(screen + "begin");
    game.answer(true);
    game.run(QuizGame::secondsToNextQuestion);
    game.server.command("activity end");
    game.run(1);
    game.tap(screen + "close");
    game.open();
    // One question answered, one of them right, although the quiz is already closed.
    EXPECT_EQ(game.text(screen + "exam/answer"), lang(textProgress, 1, 1));
    game.server.skip(5 * 3600);
    game.run(1);
    // The day has changed under the open screen, which must show the new count without a tap.
    EXPECT_EQ(game.text(screen + "exam/answer"), lang(textProgress, 0, 0));
}

TEST(Exam, BandsOfRanksAndTheOwnRowInTheRanking) {
    TestGame game;
    // Rank 0 stands for a player without points.
    EXPECT_EQ(ExamInfo::getRankReward(0), 0);
    EXPECT_EQ(ExamInfo::getRankReward(3), 360);
    // The bands go far beyond the 50 rows that the server sends.
    EXPECT_EQ(ExamInfo::getRankReward(500), 120);
    PlayerId own = master().attributes().playerId;
    examInfo().totalscore = 55;
    // The own row comes with 40 points, but the client already knows of 55. That lifts it above
    // the 50 of the second row.
    examInfo().initRank({{{PlayerId(7), "甲", 60}, {PlayerId(8), "乙", 50}, {own, "我", 40}}});
    EXPECT_EQ(examInfo().rankList[1].playerId, own);
    EXPECT_EQ(examInfo().rankList[1].score, 55);
}
