/*
 * Plays maze races from start to end and checks what the client shows against what the server
 * does. RaceGame opens the activity when it is built and bundles the steps that the tests share:
 * entering, leaping from ledge to ledge and leaving. The tests act through the client's buttons
 * and sceneProxy, or directly on the server by commands and server::travel, and then read
 * mazeInfo() and the open screens. Game time has to pass between an action and its check, through
 * run, tap or one of the until functions.
 */
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/EscortState.h"
#include "modules/maze/MazeInfo.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "tests/TestWorld.h"

namespace {

using ACTIVITY_ID::MAZE1;

// The activity has begun by the end of the constructor, so a test can call enter at once.
struct RaceGame : TestWorld {
    RaceGame() : TestWorld(60) {
        begin(ACTIVITY_ID::MAZE1);
        run(1);
    }
    void tap(const std::string& path, double thenWait = 0.5) {
        hand.tap(path);
        run(thenWait);
    }
    // Goes the player's own way, through the entry screen. A failed ASSERT returns from this
    // helper only, not from the test that called it.
    void enter() {
        MazeInterface::openMazeUI();
        run(0.5);
        tap("MazeUI/enter");
        ASSERT_TRUE(untilOn(mazeMap));
        run(1.5);
    }
    // Waits 1.2 seconds for the question to appear before confirming it. It doesn't wait for the
    // journey home, so callers follow it with untilOn(village).
    void leave() {
        tap("MazeTraceUI/activeCom/exit", 1.2);
        hand.tap("TipsUI/ui/yes");
    }
    // The player stops at the sign where the ledge's jump begins.
    void leap(Vec2 sign) {
        sceneProxy().playerMoveTo({}, sign, {.fly = false});
        // Gives the walk time to begin, so that untilIdle waits for its end and not for a player
        // who hasn't set off yet.
        run(0.5);
        ASSERT_TRUE(untilIdle(30));
        // A player who merely stopped at the sign is close to it; more than 300 units away means
        // that the jump has carried him off.
        ASSERT_TRUE(until([&] { return (here() - sign).length() > 300; }, 5));
        ASSERT_TRUE(untilIdle());
        run(1.2);
    }
};

}

// The whole path of a successful player: the leaps, the goal, the journey home, the claim and the
// refusal of a second entry.
TEST(Maze, ARaceLeadsOverTheLedgesToTheGoalAndItsAward) {
    RaceGame game;
    EXPECT_FALSE(MazeInterface::checkPassMaze());
    game.enter();
    ASSERT_TRUE(uiManager().isUIOpened(Screen::MazeTraceUI));
    EXPECT_EQ(mazeInfo().stageId, 1);
    EXPECT_EQ(mazeInfo().rankData.size(), 8u);
    sceneProxy().playerMoveTo({}, {900, 900}, {.fly = false});  // on another ledge: the player stops at the edge
    game.run(0.5);
    ASSERT_TRUE(game.untilIdle(30));
    EXPECT_EQ(mazeInfo().stageId, 1);
    // Each sign is paired with the stage expected after its leap. Numbers may be skipped: the
    // stages run 1, 3, 4, 5, 7.
    std::vector<std::pair<Vec2, int>> way{{{900, 340}, 3}, {{1620, 800}, 4}, {{2300, 860}, 5}, {{700, 1370}, 7}};
    for (auto [sign, stage] : way) {
        game.leap(sign);
        EXPECT_EQ(mazeInfo().stageId, stage);
    }
    // The last ledge counts as 85 percent; 100 is reported only at the goal, and MazeTraceUI
    // relies on that to let the player go unasked.
    EXPECT_EQ(mazeInfo().percent, 85);
    sceneProxy().playerMoveTo({}, {1780, 1770}, {.fly = false});
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::MazeAccountUI); }, 30));
    EXPECT_EQ(mazeInfo().percent, 100);
    game.tap("MazeAccountUI/qurey");
    ASSERT_TRUE(game.untilOn(TestWorld::village));
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::MazeRankUI); }, 5));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::MazeTraceUI));
    EXPECT_GT(mazeInfo().myRank.rank, 0);
    game.tap("MazeRankUI/personalAward/get");
    EXPECT_EQ(mazeInfo().status, MazeClaim::taken);
    EXPECT_FALSE(MazeInterface::hasAward());
    uiManager().closeUI(Screen::MazeRankUI);
    MazeInterface::openMazeUI();  // a player who has finished can't enter again
    game.run(0.5);
    game.tap("MazeUI/enter");
    EXPECT_EQ(game.said().back(), lang(6369));
    // Having passed the first race must not count as having passed the one of the next activity.
    game.begin(ACTIVITY_ID::MAZE2);
    game.run(1);
    EXPECT_FALSE(MazeInterface::checkPassMaze());
}

TEST(Maze, RivalsGetFurtherOnlyByLeaps) {
    RaceGame game;
    game.enter();
    // A runner on the first ledge stands at 5 percent, so anything above that takes a leap.
    auto hasLeapt = [](const MazeRunner& one) { return one.persents > 5; };
    auto leapt = [&] { return int(std::ranges::count_if(mazeInfo().rankData, hasLeapt)); };
    // Counts on the server, by true position, while leapt counts what the client was told.
    auto onFirstLedge = [&] {
        std::vector<server::Player*> runners = game.player.currentPlay()->players();
        constexpr float firstChasm = 500;
        return int(std::ranges::count_if(runners, [](server::Player* one) { return one->where().at.y < firstChasm; }));
    };
    for (int i = 0; i < 40; ++i) {
        game.run(1);
        // If six runners are still on the first ledge, at most two of the eight may show more than
        // 5 percent.
        ASSERT_LE(leapt(), 8 - onFirstLedge());
    }
    // Makes sure that rivals do move: without it, the loop above would also pass if nobody ever
    // leapt.
    EXPECT_GT(leapt(), 4);
}

TEST(Maze, APlayerOnAnEscortCannotEnter) {
    RaceGame game;
    // Sets the client's state directly, which spares the test a real escort.
    kept<EscortState>().isConvoying = true;
    MazeInterface::openMazeUI();
    game.run(0.5);
    game.tap("MazeUI/enter");
    EXPECT_EQ(game.said().back(), lang(texts::notWhileEscorting));
    game.run(1);
    // The refusal must also leave the server without a race for this player.
    EXPECT_FALSE(game.player.currentPlay());
}

TEST(Maze, ARaceEndsAfterFiveMinutes) {
    RaceGame game;
    game.enter();
    // A race lasts 300 seconds, and a little of that has passed by the time enter returns, hence
    // 294 to 302.
    EXPECT_NEAR(double(MazeInterface::getRemainTime()), 298, 4);
    // Leaves about eight seconds, within the last ten in which MazeTraceUI opens the countdown.
    game.run(290);
    EXPECT_FALSE(onHook().getIsAutoBattle());  // there are no enemies
    EXPECT_TRUE(uiManager().isUIOpened("AttackCityCDUI"));
    EXPECT_TRUE(game.untilOn(TestWorld::village, 20));
    EXPECT_EQ(mazeInfo().percent, 0);
    game.run(1);
    constexpr int textTimeIsUp = 6368;
    // The message must come exactly once, even though both the countdown and the server end the
    // race at about the same time.
    EXPECT_EQ(std::ranges::count(game.said(), lang(textTimeIsUp)), 1);
}

TEST(Maze, NoTimeIsShownBeforeTheRacesFirstPacket) {
    RaceGame game;
    uiManager().openUI(Screen::MazeTraceUI);
    EXPECT_EQ(game.text("MazeTraceUI/activeCom/txttime"), "");  // the activity itself is open for hours
    uiManager().closeUI(Screen::MazeTraceUI);
    game.enter();
    // Just under five minutes are left, so the minutes read 04.
    EXPECT_EQ(game.text("MazeTraceUI/activeCom/txttime").substr(0, 3), "04:");
}

// Leaving early still earns an award, but its status stays none until the activity ends; then it
// becomes ready and the ranking opens by itself.
TEST(Maze, TheAwardForTakingPartIsReadyAfterTheActivity) {
    RaceGame game;
    game.enter();
    game.leave();
    MazeInterface::reqExitMaze();  // the result screen and the countdown may send the same request
    ASSERT_TRUE(game.untilOn(TestWorld::village));
    EXPECT_EQ(mazeInfo().status, MazeClaim::none);
    game.server.command("activity end");
    game.run(3);
    EXPECT_EQ(mazeInfo().status, MazeClaim::ready);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::MazeRankUI));
    // Sends the request directly, past the entry screen's disabled button, to check that the
    // server refuses it too.
    game.player.ask(CS_MAZE_ENTER{MAZE1});
    game.run(1);
    EXPECT_EQ(sceneProxy().getCurMapId(), TestWorld::village);
}

TEST(Maze, TheRankingDoesNotCoverAFightElsewhere) {
    RaceGame game;
    game.enter();
    game.leave();
    ASSERT_TRUE(game.untilOn(TestWorld::village));
    game.run(1);
    // Takes the player to another map before the activity ends; the ASSERT_NE below confirms that
    // he is still there.
    game.server.command("dup 5000");
    game.run(3);
    game.server.command("activity end");
    game.run(3);
    ASSERT_EQ(mazeInfo().status, MazeClaim::ready);
    ASSERT_NE(sceneProxy().getCurMapId(), TestWorld::village);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::MazeRankUI));
}

TEST(Maze, UnclaimedAwardsAreMailedWithTheNextRace) {
    RaceGame game;
    game.enter();
    game.leave();
    ASSERT_TRUE(game.untilOn(TestWorld::village));
    game.server.command("activity end");
    game.run(3);
    ASSERT_EQ(mazeInfo().status, MazeClaim::ready);
    // Closes the ranking without claiming, so the award is still open when the next race begins.
    uiManager().closeUI(Screen::MazeRankUI);
    game.begin(ACTIVITY_ID::MAZE1);
    game.run(1);
    game.enter();
    EXPECT_FALSE(game.mailed(50142001).empty());
}

template <class World> static void tapOnARunnerAhead() {
    // Built before the game, so it is already in force when the game starts and is destroyed after
    // it.
    World world;
    RaceGame game;
    game.enter();
    game.run(3);
    constexpr Vec2 torso{0, 50};
    // The search starts from the player's own place and keeps the runner farthest from it. If
    // nobody were ahead, rival would equal start and the check for 60 units would fail.
    Vec2 start = game.here(), rival = start;
    for (const server::Player* one : game.player.currentPlay()->players()) {
        if ((one->where().at - start).length() > (rival - start).length()) rival = one->where().at;
    }
    ASSERT_GT((rival - start).length(), 60);
    // The offset puts the tap on the runner's figure instead of the ground at his feet.
    game.tapGround(rival + torso);
    EXPECT_TRUE(game.until([&] { return game.here() != start; }, 1));
}

TEST(Maze, ATapOnARunnerAheadIsATapOnTheGround) {
    tapOnARunnerAhead<InNewerWorld>();
    tapOnARunnerAhead<InEarlierWorld>();
}

TEST(Maze, ALostConnectionKeepsThePlayerInTheRace) {
    RaceGame game;
    game.logIn();
    game.enter();
    game.reconnect();
    game.run(2);
    EXPECT_EQ(sceneProxy().getCurMapId(), mazeMap);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::MazeTraceUI));
    EXPECT_EQ(mazeInfo().percent, 5);
    // Puts the player at the goal on the server, which spares the test the run.
    server::travel(game.player, game.player.currentPlay()->spot(mazeMap, "goal"));
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::MazeAccountUI); }, 5));
    game.tap("MazeAccountUI/qurey");
    ASSERT_TRUE(game.untilOn(TestWorld::village));
    game.run(2);
    // the activity isn't announced, as the player has finished
    EXPECT_FALSE(uiManager().isUIOpened("ActivityOpenUI"));
}

TEST(Maze, BotsFinishOneByOneDuringADisconnect) {
    RaceGame game;
    game.logIn();
    game.enter();
    game.reachable = false;
    game.server.dropAll();
    // Long enough for bots to finish while the client hears nothing of it.
    game.run(200);
    game.reachable = true;
    std::set<int> times;
    ASSERT_TRUE(game.until([&] {
        for (const MazeRunner& rival : mazeInfo().rankData) {
            // A result of 0 means that the runner is still on his way.
            if (rival.result > 0) times.insert(rival.result);
        }
        return !times.empty();
    }, 30));
    // If the bots had all finished at one moment, the set would hold a single time; at least three
    // different ones are required.
    EXPECT_GT(times.size(), 2u);
}

TEST(Maze, AnotherRaceOfTheSlotWorsensNoTimeOfABot) {
    RaceGame game;
    std::map<std::string, int> before;
    for (int race = 0; race < 2; ++race) {
        game.enter();
        // Lasts the full 300 seconds, so the race is over and the next round can enter again.
        game.run(300);
        network().sendMsg(CS_GET_MAZE_RANK{});
        game.run(0.5);
        ASSERT_FALSE(mazeInfo().rank.empty());
        for (const MazeRanked& one : mazeInfo().rank) {
            // Keeps the time from the first race. If that was 120, a later 120 or 110 passes and
            // 125 fails; a name seen for the first time has nothing to compare with.
            auto [known, isNew] = before.try_emplace(one.playerName, one.result);
            EXPECT_TRUE(isNew || one.result <= known->second) << one.playerName;
        }
    }
}

TEST(Maze, TheResultIsShownAfterADisconnectAtTheGoal) {
    RaceGame game;
    game.logIn();
    game.enter();
    game.reachable = false;
    game.server.dropAll();
    game.run(1);
    // The player arrives while the client is cut off, so the result can reach it only after the
    // connection is back.
    server::travel(game.player, game.player.currentPlay()->spot(mazeMap, "goal"));
    game.run(3);
    game.reachable = true;
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::MazeAccountUI); }, 15));
    game.run(1);
    game.reachable = false;
    game.server.dropAll();
    game.run(1);
    // Offline, the button must not close the screen, as the request to leave couldn't be sent.
    game.tap("MazeAccountUI/qurey");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::MazeAccountUI)) << "nobody could let him out";
}

TEST(Maze, TheResultIsShownAtHomeIfTheRaceHasEndedMeanwhile) {
    // With true the connections are dropped; with false the server falls silent through a blackout
    // instead.
    for (bool isNoticed : {false, true}) {
        RaceGame game;
        game.logIn();
        game.enter();
        game.reachable = false;
        if (isNoticed) game.server.dropAll();
        else game.server.switches.blackout = 6;
        game.run(1);
        server::travel(game.player, game.player.currentPlay()->spot(mazeMap, "goal"));
        game.run(2);
        // Passes the race's whole length, so it has ended before the client is reachable again.
        game.server.skip(300);
        game.run(4);
        game.reachable = true;
        ASSERT_TRUE(game.untilOn(TestWorld::village)) << isNoticed;
        EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::MazeAccountUI); }, 5)) << isNoticed;
    }
}

TEST(Maze, AtTheGoalThePlayerLeavesWithoutAQuestion) {
    RaceGame game;
    game.enter();
    server::travel(game.player, game.player.currentPlay()->spot(mazeMap, "goal"));
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::MazeAccountUI); }, 5));
    // After the back key the trace panel's exit must still work, and without the question that
    // leave() has to confirm.
    game.hand.run("key back");
    game.run(1);
    game.tap("MazeTraceUI/activeCom/exit");
    EXPECT_TRUE(game.untilOn(TestWorld::village));
}

TEST(Maze, AWalkBesideACliffReachesItsEnd) {
    RaceGame game;
    game.enter();
    game.leap({900, 340});
    constexpr Vec2 atTheCliff{1259, 943}, onARock{1459, 908};
    for (Vec2 to : {atTheCliff, onARock}) {
        sceneProxy().playerMoveTo({}, to, {.fly = false});
        game.run(0.5);
        ASSERT_TRUE(game.untilIdle(30));
        // Standing still isn't enough: the walk must end within 40 units of its target and not get
        // stuck at the cliff.
        EXPECT_LT((game.here() - to).length(), 40);
    }
}
