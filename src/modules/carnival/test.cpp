/*
 * Drives a game client against a simulated server and checks what the carnival shows, counts and
 * pays. Tests change the player through climb() or reported deeds, or feed messages to the client
 * directly, then let time run so that answers and animations can arrive. Afterwards they read
 * carnivalInfo(), the open windows, the bag or the mails. Skipping whole days on the server moves
 * the carnival from one day to the next and finally past its end.
 */
#include "core/scene/MainScene.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/battleScene/TestHud.h"
#include "modules/carnival/Carnival.h"
#include "modules/carnival/CarnivalInfo.h"
#include "modules/dup/DupDefine.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Bag.h"
#include "modules/mount/MountServer.h"
#include "server/Deeds.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

// The row at the top of the list, not a fixed task: rows are sorted with claimable tasks first, so
// its content changes after a claim.
static const std::string firstTask = "Happy7DayUI/tbTaskList/inner/item1/";

// Lifts a mount line to a big step. The step is set and sent to the client before the deed is
// reported, and the short run lets the resulting messages arrive.
static void climb(TestGame& game, MountType line, int bigStep) {
    int step = MountDefine::getStepByBigStep(bigStep);
    server::setLineStep(game.player, line, step);
    server::tellLine(game.player, line);
    server::did(game.player, {server::Did::step, line, step});
    game.run(0.2);
}

TEST(Carnival, ATaskOpensItsWindowAndPaysOnce) {
    TestGame game;
    ASSERT_FALSE(carnivalInfo().checkHappy7DayRed() && carnivalInfo().task(2).state == TaskGet);
    climb(game, TYPE_ZQ, 2);
    EXPECT_TRUE(carnivalInfo().checkHappy7DayRed());
    game.hand.wait(12);  // until the step's celebration is over
    Carnival::openHappy7DayUI();
    game.hand.wait(1);
    EXPECT_THAT(game.text(firstTask + "rtTitle"), testing::HasSubstr("坐骑达到 2 阶"));
    int before = Bag::getCntByItemTId(1290036);
    game.hand.tap(firstTask + "get");
    // The tap has already claimed task 2. This second request follows without a pause and must not
    // pay again, so the count rises by 2 in all.
    network().sendMsg(CS_OPEN_SEVEN_DAY_AWARDS{2});
    game.hand.wait(0.5);
    EXPECT_EQ(Bag::getCntByItemTId(1290036), before + 2);
    EXPECT_TRUE(Carnival::checkHappy7DayTaskIsFinished(2));
    EXPECT_TRUE(uiManager().isUIOpened("ShowAwardUI"));
    uiManager().closeUI("ShowAwardUI");
    game.hand.wait(0.5);
    // The claimed mount task has dropped from the first row to the third.
    EXPECT_THAT(game.text("Happy7DayUI/tbTaskList/inner/item3/rtTitle"), testing::HasSubstr("坐骑"));
    game.hand.tap("Happy7DayUI/tbTaskList/inner/item2/goto");
    game.hand.wait(0.3);
    EXPECT_NE(uiManager().getTopUIName(), "Happy7DayUI");
}

TEST(Carnival, OnlyEliteBossesOfTheBossHallCount) {
    constexpr int task = 14, strongApe = 1006, bossOfTheHall = 1620711;
    TestGame game;
    // Both deeds go to the same player, so their order matters: the value must still be 0 after
    // the elite, and the boss then raises it to 1.
    for (auto [deed, beaten] : {std::pair(server::Deed{server::Did::killElite, strongApe}, 0),
                                {server::Deed{server::Did::fightBoss, bossOfTheHall}, 1}}) {
        server::did(game.player, deed);
        game.run(0.2);
        EXPECT_EQ(carnivalInfo().task(task).value, beaten);
    }
}

TEST(Carnival, WavesOfTheGuildsDungeonDontCountAsExperienceDungeon) {
    constexpr int task = 5;
    TestGame game;
    // The guild's dungeon comes first because the value is kept between the rounds: 0 after its
    // three waves, then 3 after those of the experience dungeon.
    for (auto [dungeon, waves] : {std::pair(DupDefine::Guild_DupID, 0), {DupDefine::EXP_DUP_ID, 3}}) {
        server::did(game.player, {server::Did::wave, dungeon, 3});
        game.run(0.2);
        EXPECT_EQ(carnivalInfo().task(task).value, waves);
    }
}

TEST(Carnival, ALockedLineHasNoStep) {
    constexpr int task = 19;  // the task about the pet's mount
    for (auto [level, hasIt] : {std::pair(20, false), {90, true}}) {
        TestGame game(level);
        EXPECT_EQ(carnivalInfo().task(task).value > 0, hasIt);
    }
}

TEST(Carnival, AwardsTakenInARowOnASlowConnectionAreAllShown) {
    TestGame game(56);
    Carnival::openHappy7DayUI();
    game.hand.wait(1);
    game.server.switches.slow = 1;
    // Both taps are meant to fall before the first answer, while the rows still stand in their old
    // order. Otherwise item1 and item2 might not be tasks 1 and 2.
    game.hand.run("tap " + firstTask + "get; tap Happy7DayUI/tbTaskList/inner/item2/get; wait 3");
    Awards all;
    for (int task : {1, 2}) {
        std::ranges::copy(CarnivalInfo::awardsOf(conf::open_seven_day().at(task)), std::back_inserter(all));
    }
    // Equal items share a cell, so the merged count is the number of the last cell. If two tasks
    // gave three and two items with one in common, award4 would have to be visible; with one
    // claim's awards missing it could not be.
    std::string last = std::to_string(mergeSame(all).size());
    EXPECT_TRUE(game.hand.find("ShowAwardUI/awards/inner/award" + last).isVisible());
}

// ShowAwardUI lets the awards fly. The task's row, still there after the claim, must not repeat it.
TEST(Carnival, AwardsFlyToTheBagOnlyFromTheirOwnWindow) {
    TestHud game(56);
    game.receive(SC_OPEN_SEVEN_DAY_PANEL{{{1, TaskGet}, {2, TaskGot}, {3, TaskGot}}});
    Carnival::openHappy7DayUI();
    game.hand.wait(1);
    // The update sent below is then the only answer to the tap, which lets the test look between
    // the claim and the closing of the award window.
    game.server.switches.silent = true;
    auto flying = [] { return mainScene().uiEffectLayer().getChildrenCount(); };
    auto before = flying();
    game.hand.tap(firstTask + "get");
    game.receive(SC_OPEN_SEVEN_DAY_UPDATE{{{1, TaskGot}}});
    EXPECT_EQ(flying(), before);
    game.run(0.5);
    game.hand.tap("ShowAwardUI/close");
    EXPECT_GT(flying(), before);
}

TEST(Carnival, ACharacterStartedAtALevelHasForgedEquipment) {
    TestGame game(56);
    EXPECT_EQ(carnivalInfo().task(3).state, TaskGet);  // the task: strengthen a piece five times
}

TEST(Carnival, AFutureDayShowsItsAwardsAndKeepsTheChosenDay) {
    TestGame game;
    // A task can be fulfilled before its day has come, but not claimed: the request for task 4
    // below must leave it at TaskGet.
    climb(game, TYPE_XY, 2);  // tomorrow's task
    game.hand.wait(5);
    EXPECT_EQ(carnivalInfo().task(4).state, TaskGet);
    network().sendMsg(CS_OPEN_SEVEN_DAY_AWARDS{4});
    game.run(0.3);
    EXPECT_EQ(carnivalInfo().task(4).state, TaskGet);
    Carnival::openHappy7DayUI();
    game.hand.wait(0.5);
    game.hand.tap("Happy7DayUI/dayList/day2");
    game.hand.wait(1);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::Happy7DayAwardPreviewUI));
    // Tapping a future day opens the preview and leaves the chosen day alone.
    EXPECT_EQ(game.text("Happy7DayUI/mainShow/lblDay"), "第 1 天");
    Awards all = CarnivalInfo::awardsOfDay(2);
    auto* stones = findIn(all, 7170001, &Award::itemTId);
    EXPECT_EQ(stones->cnt, 50);  // two of the day's tasks give stones
    EXPECT_EQ(std::ranges::count(all, 7170001, &Award::itemTId), 1);
    // Day 2 begins, so the preview of a future day has lost its reason and closes by itself.
    game.server.skip(24 * 3600);
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::Happy7DayAwardPreviewUI));
}

TEST(Carnival, TheWeekEndsAndNeverComesBack) {
    TestGame game(60);
    climb(game, TYPE_ZQ, 2);
    Carnival::openHappy7DayUI();
    game.run(1.5);
    // Day 1 plus six is the seventh and last day: the bar is full and the carnival still open.
    game.server.skip(6 * 24 * 3600);
    game.run(1.5);
    EXPECT_EQ(dynamic_cast<Progress&>(game.hand.find("Happy7DayUI/pbLine")).getPercent(), 100);
    EXPECT_TRUE(FuncOpen::checkSysFuncOpen(HAPPY_7_DAY));
    game.server.skip(24 * 3600);
    // Long enough for the window's timer, which ticks once a second, and the half second it waits
    // before closing.
    game.run(2);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::Happy7DayUI));
    EXPECT_FALSE(FuncOpen::checkSysFuncOpen(HAPPY_7_DAY));
    std::vector<Awards> left = game.mailed(50111025);
    ASSERT_EQ(left.size(), 1u);  // the award of the mount's task
    EXPECT_EQ(std::ranges::count(left.front(), 1290036, &Award::itemTId), 1);
    constexpr int potionForThreeDays = 5040002;
    auto* potion = findIn(left.front(), potionForThreeDays, &Award::itemTId);
    ASSERT_TRUE(potion);
    EXPECT_EQ(potion->validTime, 0) << "it would expire before its mail does";
    game.server.command("merge");
    game.run(0.3);
    EXPECT_FALSE(Carnival::isHappy7DayOpen());
}

TEST(Carnival, ADaysStateFollowsFromItsTasks) {
    TestClient game;
    struct {
        // The states of the first day's three tasks, and the state expected for the day. One
        // claimable task outweighs an unfinished one, and the day counts as taken only when all
        // three tasks are.
        CarnivalState states[3], day;
    } cases[] = {{{TaskGot, TaskGot, TaskGot}, TaskGot},
                 {{TaskGot, TaskDoing, TaskGot}, TaskDoing},
                 {{TaskDoing, TaskGot, TaskGet}, TaskGet}};
    for (const auto& c : cases) {
        game.receive(SC_OPEN_SEVEN_DAY_PANEL{{{1, c.states[0]}, {2, c.states[1]}, {3, c.states[2]}}});
        EXPECT_EQ(carnivalInfo().stateOfDay(1), c.day);
    }
}
