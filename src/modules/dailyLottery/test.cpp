/*
 * Tests of the lottery, mostly played through the real window: the hand taps controls by their
 * path, time is run in steps, and the texts, the packets sent and the player's goods are checked.
 * The first tests follow the light and what is held back while it runs. The others cover speeding
 * up, logging in again, a slow line, the number of draws left and the end of the lottery. Where
 * the server must not answer, it is switched to silent, and a test may then hand the window a
 * result itself.
 */
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/dailyLottery/DailyLotteryInfo.h"
#include "modules/dailyLottery/ui/DailyLotteryUI.h"
#include "modules/login/Login.h"
#include "modules/operateActivity/OperateActivityInfo.h"
#include "tests/GainLines.h"

#include <gmock/gmock.h>

// The last test repeats this id inside a command, so both must be changed together.
static constexpr int lottery = 2910103;

// Adds gold and items into one number, so that it rises whichever of the two a prize consists of.
static std::int64_t countGoldAndItems(TestGame& game) {
    std::int64_t count = game.player.data.gold;
    for (const BagUnit& unit : server::unitsOf(game.player, BagType::BAG)) count += unit.cnt;
    return count;
}

TEST(DailyLottery, TheLightStopsOnThePrizeThenTenAtOnce) {
    TestHud game;
    game.run(0.5);
    game.press("topright/activity/classify");  // the row of buttons is full, so the lottery's button is in this list
    game.hand.run("wait 0.5; tap RightupClassifyActivityUI/content/dailylottery; wait 1");
    // Five is the number of free draws for a new record.
    EXPECT_EQ(game.text("DailyLotteryUI/times"), lang(71658, 5));
    std::int64_t before = countGoldAndItems(game);

    game.hand.tap("DailyLotteryUI/start");
    game.hand.run("key back");  // refused while the light runs
    EXPECT_THAT(game.said(), testing::Contains(lang(50550)));
    // A gain that has nothing to do with the draw is held back as well while the light runs.
    game.player.add(UPDATE_GOLD, 100);
    game.run(3);
    EXPECT_THAT(gainLines(), testing::IsEmpty()) << "it would tell where the light stops";
    // The light takes 271 or 286 frames, depending on the prize, which is less than ten seconds at
    // 30 frames a second; three have passed already.
    game.until([] { return !gainLines().empty(); }, 12);
    EXPECT_THAT(gainLines(), testing::Contains(lang(311, 100)));
    EXPECT_FALSE(uiManager().opened<DailyLotteryUI>()->isLottery());
    // Leaves time for the player's own win, which was held back, to move to the top of the list.
    game.run(3);
    EXPECT_EQ(game.sent<CS_DAILY_LOTTERY>().size(), 1u);
    EXPECT_GT(countGoldAndItems(game), before);
    EXPECT_EQ(game.text("DailyLotteryUI/times"), lang(71658, 4));
    EXPECT_THAT(game.text("DailyLotteryUI/itemlist/inner/item1/log"), testing::HasSubstr(game.player.data.playerName));

    game.hand.tap("DailyLotteryUI/TenTimes");
    EXPECT_THAT(game.said(), testing::Contains(lang(86661)));
    // Ten paid draws join the four free ones, which makes 14. Without them the tap above was
    // refused.
    game.server.command("recharge 1000");
    game.run(3);
    before = countGoldAndItems(game);
    game.hand.tap("DailyLotteryUI/TenTimes");
    // Ten draws switch to quick mode, which needs at most 73 frames; four seconds are about 120.
    game.run(4);  // quick: one step per frame
    ASSERT_TRUE(uiManager().isUIOpened(Screen::DailyLotteryRewardUI));
    // Each of the ten draws gives at least one piece.
    EXPECT_GE(countGoldAndItems(game), before + 10);
    game.hand.tap("DailyLotteryRewardUI/tenmore");
    // Ten of the 14 draws are used, so four are left and ten more are refused. The text was also
    // said earlier in this test.
    EXPECT_THAT(game.said(), testing::Contains(lang(86661)));
    game.hand.tap("DailyLotteryUI/close");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::DailyLotteryUI));
}

TEST(DailyLottery, TheCurrencyBarShowsTheGainWhenTheLightHasStopped) {
    const std::string gold = "DailyLotteryUI/coinBar/top/coin1/lblMoney";
    TestHud game;
    game.run(0.5);
    DailyLottery::openDailyLotteryUI();
    game.run(1);
    const std::string before = game.text(gold);
    game.hand.tap("DailyLotteryUI/start");
    game.player.add(UPDATE_GOLD, 100);
    // Long enough for the gold to arrive, but too short for the light to stop.
    game.run(3);
    EXPECT_EQ(game.text(gold), before) << "it would tell where the light stops";
    ASSERT_TRUE(game.until([] { return !uiManager().opened<DailyLotteryUI>()->isLottery(); }));
    game.run(0.5);
    EXPECT_EQ(game.text(gold), std::to_string(game.player.data.gold));
}

// The light makes sixty steps, and then those to the prize: slow, fast, slow. In quick mode, each step takes a frame.
TEST(DailyLottery, TheLightRunsForAFixedNumberOfFrames) {
    struct Case {
        bool quick;
        int index, frames;
    };
    // For place 1 there are 61 steps, and one more frame for each of the three changes of phase:
    // 64 frames in quick mode. Place 10 needs nine more steps, so 73. At normal speed, five slow
    // steps end at frame 75, 49 fast ones at 174 and seven slow ones at 270; the spin ends at 271.
    for (const Case& each : {Case{false, 1, 271}, {true, 1, 64}, {true, 10, 73}}) {
        TestGame game;
        game.run(0.5);
        DailyLottery::openDailyLotteryUI();
        game.run(1);
        // The tap then gets no answer, and the result with the chosen place is handed over below.
        game.server.switches.silent = true;
        auto* screen = uiManager().opened<DailyLotteryUI>();
        if (each.quick) game.hand.tap("DailyLotteryUI/todayremind");
        game.hand.tap("DailyLotteryUI/start");
        screen->onDailyLottery(lottery, {{each.index, 7170001, 20, 1}});
        int frames = 0;
        // The limit of 400 only ends the loop if the light never stops.
        for (; frames < 400 && screen->isLottery(); ++frames) game.run(1 / 30.);
        EXPECT_EQ(frames, each.frames);
        const DisplayObject& roll = game.hand.find("DailyLotteryUI/grld/roll");
        const DisplayObject& place = game.hand.find("DailyLotteryUI/grld/grld" + std::to_string(each.index));
        EXPECT_EQ(roll.getPosition(), place.getPosition() + Vec2(-5, -5));
    }
}

TEST(DailyLottery, TheLightMayBeSpedUpWhileItRuns) {
    // The pairs fall into the slow start, the fast part and the slow end, with odd and even
    // numbers of frames. Without a reset of the counter, 31 plus multiples of 120 would never be
    // divisible by 15, and the light would stand still.
    for (int frames : {31, 32, 100, 101, 200, 201}) {
        TestGame game;
        game.run(0.5);
        DailyLottery::openDailyLotteryUI();
        game.run(1);
        game.hand.tap("DailyLotteryUI/start");
        game.run(frames / 30.);
        ASSERT_TRUE(uiManager().opened<DailyLotteryUI>()->isLottery());
        game.hand.tap("DailyLotteryUI/todayremind");
        game.run(5);
        EXPECT_FALSE(uiManager().opened<DailyLotteryUI>()->isLottery()) << frames;
    }
}

TEST(DailyLottery, QuickDrawsAreOffForTheNextPlayer) {
    TestHud game;
    game.logIn();
    auto open = [&] {
        game.run(0.5);
        DailyLottery::openDailyLotteryUI();
        game.run(1);
        return dynamic_cast<CheckBox*>(&game.hand.find("DailyLotteryUI/todayremind"));
    };
    open();
    game.hand.tap("DailyLotteryUI/todayremind");
    // Going back to the login clears the kept choice, from which the window sets its check box.
    Login::backLogin();
    game.logIn();
    EXPECT_FALSE(open()->getSelected());
}

TEST(DailyLottery, OnASlowLineADrawIsPossibleBeforeThePanelArrives) {
    TestGame game;
    game.run(0.5);
    // The times and the prizes have arrived by now, so only the panel's data is missing.
    game.server.switches.silent = true;
    DailyLottery::openDailyLotteryUI();
    game.run(1);
    EXPECT_EQ(game.text("DailyLotteryUI/times"), lang(71658, 5));
    game.hand.tap("DailyLotteryUI/start");
    EXPECT_EQ(game.sent<CS_DAILY_LOTTERY>().size(), 1u);
}

TEST(DailyLottery, DrawsLeftNeedThePrizes) {
    DailyLotteryInfo info;
    ActivityCnfEntry other{.id = 1, .activity_type = ACTIVITY_TYPE::DAILYLOTTERY, .status = ACTIVITY_STATUS_PRE};
    ActivityCnfEntry open{.id = 2, .activity_type = ACTIVITY_TYPE::DAILYLOTTERY, .status = ACTIVITY_STATUS_OPEN};
    // Both an announced and an open lottery count as on, and the later one in the list is taken.
    info.initDailyLotteryData({other, open});
    EXPECT_EQ(info.getDailyLotteryOpenId(), 2);
    // Four draws left by the server's count, and seven made.
    info.setDailyLotteryTimesInfo({2, 0, 4, 7});
    // The maximum is still unknown, so no draws are counted.
    EXPECT_EQ(info.getDailyLotteryTimes(2), 0);
    info.setDailyLotteryAwardCfg({2, 0, {}});
    EXPECT_EQ(info.getDailyLotteryTimes(2), 4);
    // A maximum of 10 less the 7 made gives 3, and the server's 4 is ignored.
    info.setDailyLotteryAwardCfg({2, 10, {}});
    EXPECT_EQ(info.getDailyLotteryTimes(2), 3);
    info.updateDailyLotteryData(1, ACTIVITY_STATUS_CLOSE);
    EXPECT_EQ(info.getDailyLotteryOpenId(), 2);
    info.updateDailyLotteryData(2, ACTIVITY_STATUS_CLOSE);
    EXPECT_EQ(info.getDailyLotteryOpenId(), 0);
}

TEST(DailyLottery, UnusedPaidDrawsDoNotReduceTheNextDaysFreeOnes) {
    TestGame game;
    game.run(0.5);
    game.server.command("recharge 1000");
    DailyLottery::openDailyLotteryUI();
    game.run(0.5);
    // Five free and ten paid draws make 15, and five draws leave the ten paid ones. The next day
    // adds five free ones again; the day after adds none, as none were used.
    for (int left : {10, 15, 15}) {  // draws left each day. The player only draws on the first day
        // The condition on `left` lets this loop run on the first day only.
        for (int i = 0; left == 10 && i < 5; ++i) {
            network().sendMsg(CS_DAILY_LOTTERY{lottery, 1});
            game.run(0.5);
        }
        EXPECT_EQ(game.text("DailyLotteryUI/times"), lang(71658, left));
        game.server.skip(86400);
        game.run(0.5);
    }
}

TEST(DailyLottery, WhenItEndsItsScreenClosesAndThePrizesAreShown) {
    TestGame game;
    game.run(0.5);
    DailyLottery::openDailyLotteryUI();
    game.run(1);
    std::int64_t before = countGoldAndItems(game);
    game.hand.tap("DailyLotteryUI/start");
    // The prize has been granted by now, but the light still runs when the lottery is closed.
    game.run(0.5);
    game.server.command("operate 2910103 0");
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::DailyLotteryUI));
    EXPECT_THAT(game.said(), testing::Contains(lang(texts::activityOver)));
    EXPECT_GT(countGoldAndItems(game), before);
}
