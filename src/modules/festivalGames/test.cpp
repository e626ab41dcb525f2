/*
 * Plays the festival games through the client's pages against a test server, and checks that
 * prizes, gold and free draws agree on both sides. The usual path is to open a page, take a
 * snapshot with belongings, tap a button, wait for the reward window and compare the result with
 * withRewards. Drawn has to exist before the tap, because it copies the prizes when the answer
 * arrives. Time passes through game.run, so the waits are chosen around the length of the
 * animations and the server's limits. Some tests write the server's record directly, and then ask
 * for the panel again to bring the client up to date.
 */
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/SystemEvents.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Purse.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/chat/MailServer.h"
#include "modules/chat/mail/MailInfo.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/festivalGames/FestivalGamesDefine.h"
#include "modules/festivalGames/FestivalGamesInfo.h"
#include "modules/festivalGames/FestivalGamesServer.h"
#include "modules/festivalGames/ui/FestivalRewardUI.h"
#include "modules/festivalGames/ui/GamePage.h"
#include "modules/master/Bag.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "protocol/SystemProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

// The prefix of the paths by which the tests find a game's buttons and labels.
static std::string pageOf(FestivalGame game) { return std::string("FestivalUI/page:") + keyOf(game) + "/"; }

static bool isRewardOpen() { return uiManager().isUIOpened(Screen::FestivalRewardUI); }

// Adds up gold, bound gold and the bag by item id. Stacks of the same item are summed, so it
// doesn't matter how the bag splits them. Mail isn't counted, so a prize that was mailed instead
// of paid shows up as a difference.
static std::map<int, std::int64_t> belongings(TestGame& game) {
    std::map<int, std::int64_t> all{{GOLD_TID, game.player.data.gold}, {BINDGOLD_CARD_TID, game.player.data.bindGold}};
    for (const BagUnit& unit : server::unitsOf(game.player, BagType::BAG)) all[unit.itemTId] += unit.cnt;
    return all;
}

// Works out what the player must own after a draw. A gold card with cnt 2 adds 200 gold and no
// item. Prizes with another awardType are skipped in the list, because their gold is already in
// rewardGold.
static std::map<int, std::int64_t> withRewards(std::map<int, std::int64_t> before, const FestivalReward& reward) {
    for (const GamePrize& prize : reward.list) {
        // the card is turned into gold at once
        if (prize.awardType == 0 && prize.itemId == GOLD_CARD_TID) before[GOLD_TID] += 100 * prize.cnt;
        else if (prize.awardType == 0) before[prize.itemId] += prize.cnt;
    }
    before[GOLD_TID] += reward.rewardGold;
    return before;
}

// Keeps the latest draw's prizes, from the moment the answer arrives.
struct Drawn {
    Drawn() {
        eventBus().listen<Event::FestivalRewardData>(listening, [this](const Event::FestivalRewardData& answer) {
            // Copies the prizes at once, because the game clears `unshown` when they have been
            // shown. The handler holds `this`, so the object must stay where it was created.
            last = festivalGames().of(answer.game).unshown.value_or(FestivalReward());
        });
    }
    Scope listening;
    FestivalReward last;
};

// Runs the game in steps of a tenth of a second, so that it stops soon after the window opens and
// later waits start from a known moment. After 20 seconds the check fails, but the test goes on.
static void awaitReward(TestGame& game) {
    constexpr double maxSeconds = 20;
    for (double waited = 0; waited < maxSeconds && !isRewardOpen(); waited += 0.1) game.run(0.1);
    EXPECT_TRUE(isRewardOpen());
    game.run(0.2);
}

static void closeReward(TestGame& game) {
    game.run(0.5);
    game.hand.tap("FestivalRewardUI/resultInfo/Exit");
    game.run(0.5);
    EXPECT_FALSE(isRewardOpen());
}

// Follows one set of four eggs to its end. Five hits are free: one goes to the first egg and three
// to the rest, which leaves 1. The four hits together reach the box at 4. New eggs then cost
// resetGold, and a second request asks first, because four whole eggs would be lost.
TEST(FestivalGames, OneEggThenAllThenABoxAndNewEggs) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 1000);
    game.run(0.5);
    Drawn drawn;
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::eggs));
    game.run(1);
    std::string page = pageOf(FestivalGame::eggs);
    auto before = belongings(game);

    game.hand.tap(page + "egg/item2");
    game.hand.tap(page + "egg/item3");  // refused: one egg at a time
    awaitReward(game);
    ASSERT_EQ(drawn.last.list.size(), 1u);
    EXPECT_EQ(game.sent<CS_KICKEGG_OPENONE>().size(), 1u);
    EXPECT_EQ(belongings(game), withRewards(before, drawn.last));  // the first hits are free
    EXPECT_FALSE(game.hand.find("FestivalRewardUI/resultInfo/again").isVisible());
    closeReward(game);
    EXPECT_EQ(game.text(page + "broken"), lang(105007, 1));
    // The places count from zero, so item2 is found at 1.
    EXPECT_TRUE(festivalGames().eggs.rewardState.at(1).isOpened);

    before = belongings(game);
    game.hand.tap(page + "allOpen/open");
    awaitReward(game);
    ASSERT_EQ(drawn.last.list.size(), 3u);
    EXPECT_EQ(belongings(game), withRewards(before, drawn.last));
    closeReward(game);
    EXPECT_EQ(festivalGames().eggs.freeTime, 1);

    ASSERT_EQ(festivalGames().eggs.boxList.back().boxTime, 4);
    before = belongings(game);
    game.hand.tap(page + "chestGroup/chest1");
    game.run(0.5);
    game.hand.tap("ChestRewardUI/receive");
    game.run(0.5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ShowAwardUI));
    // The smallest box stands at the back of the list, as boxesOf builds it.
    for (const BoxItem& item : festivalGames().eggs.boxList.back().rewardList) before[item.itemId] += item.cnt;
    EXPECT_EQ(belongings(game), before);
    game.hand.tap("ShowAwardUI/btnOk");
    game.run(0.5);

    game.hand.tap(page + "reset/btnReset");  // no whole egg would be lost, so no question is asked
    game.run(0.5);
    std::int64_t gold = before[GOLD_TID] - festivalGames().eggs.resetGold;
    EXPECT_EQ(game.player.data.gold, gold);
    EXPECT_EQ(festivalGames().eggs.wholeEggCount(), 4);
    game.hand.run("wait 1; tap " + page + "reset/btnReset; wait 0.5");
    EXPECT_TRUE(uiManager().isUIOpened("TipsUI"));
    uiManager().closeUI("TipsUI");
    EXPECT_EQ(game.player.data.gold, gold);  // the player has declined
}

// Replaces the four eggs on the server, and asks for the panel so that the client sees them.
// Without withBest, only ordinary prizes are laid. With it, rows are skipped until the first best
// prize, and the other three are ordinary rows that follow it. The table must therefore have at
// least three such rows after its first best one, or the size check fails.
static void layEggs(TestGame& game, bool withBest) {
    auto& laid = server::festivalOf(game.player).laid;
    laid.clear();
    for (const FestivalPrizeRow* row : server::prizesOf(FestivalGame::eggs)) {
        bool isFirst = laid.empty();
        if (laid.size() < 4 && (row->is_best != 0) == (withBest && isFirst)) laid.push_back({row->id});
    }
    ASSERT_EQ(laid.size(), 4u);
    network().sendMsg(CS_KICKEGG_PANEL_DATA{});
    game.run(0.2);
}

// New eggs cost 50 gold here, so the balance goes from 1000 to 950 and then to 900. The first
// request ticks the box that turns off the question. The four quick taps meet a slow server and
// must still pay only once. A best egg brings the question back in spite of the tick, and no gold
// is taken before the answer.
TEST(FestivalGames, QuickTapsPayOnceForNewEggsAndTheBestEggNeedsAConfirmation) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 1000);
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::eggs));
    game.run(1);
    layEggs(game, false);
    std::string reset = pageOf(FestivalGame::eggs) + "reset/btnReset";
    game.hand.run("tap " + reset + "; wait 0.5; tap TipsUI/ui/nomoretip; tap TipsUI/ui/yes; wait 0.5");
    EXPECT_EQ(game.player.data.gold, 950);
    layEggs(game, false);
    game.server.switches.slow = 0.5;
    game.hand.run("rush " + reset + " 4; wait 2");
    EXPECT_EQ(game.player.data.gold, 900);
    game.server.switches.slow = 0;
    game.run(1);  // pending answers arrive
    layEggs(game, true);
    game.hand.run("tap " + reset + "; wait 0.5");
    EXPECT_TRUE(uiManager().isUIOpened("TipsUI"));
    EXPECT_EQ(game.player.data.gold, 900);
}

// The player has no gold, so only free hits can open the eggs. Four whole eggs with three free
// hits show the full price of 400. Once one egg is open, three hits are enough for the other three
// and the price is 0.
TEST(FestivalGames, FreeHitsOpenAllEggsWithoutGold) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 0);
    server::festivalOf(game.player).eggs.free = 3;
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::eggs));
    game.run(1);
    std::string page = pageOf(FestivalGame::eggs);
    EXPECT_EQ(game.text(page + "allOpen/openCost"), "400");  // three free hits don't pay for four eggs
    server::festivalOf(game.player).laid.front().isOpened = true;
    network().sendMsg(CS_KICKEGG_PANEL_DATA{});
    game.run(0.2);
    EXPECT_EQ(game.text(page + "allOpen/openCost"), "0");
    game.hand.tap(page + "allOpen/open");
    awaitReward(game);
    closeReward(game);
    EXPECT_EQ(festivalGames().eggs.wholeEggCount(), 0);
}

// The reward window closes by itself, but not while a dialog is open. After 15 seconds under the
// dialog it is still there, and it is gone within 12 seconds after the dialog closes.
TEST(FestivalGames, PrizesStayLongEnoughToBeRead) {
    TestGame game;
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::eggs));
    game.run(1);
    game.hand.tap(pageOf(FestivalGame::eggs) + "egg/item2");
    awaitReward(game);
    showTipsOnlyConfirm("...");
    game.run(15);
    EXPECT_TRUE(isRewardOpen());
    uiManager().closeUI("TipsUI");
    game.run(12);
    EXPECT_FALSE(isRewardOpen());
}

// With 20 gold the player can't afford the 50 for new eggs. The button opens no dialog, and the
// request is then sent directly, to check that the server doesn't take free hits as payment
// either.
TEST(FestivalGames, NewEggsNeverCostFreeHits) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 20);
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::eggs));
    game.run(1);
    game.hand.run("tap " + pageOf(FestivalGame::eggs) + "reset/btnReset; wait 0.5");
    EXPECT_FALSE(uiManager().isUIOpened("TipsUI"));  // the player can't pay
    network().sendMsg(CS_KICKEGG_RESET{});
    network().sendMsg(CS_KICKEGG_PANEL_DATA{});
    game.run(0.2);
    EXPECT_EQ(festivalGames().eggs.freeTime, 5);
}

// Takes each game through a single draw, a repeat from the window, ten draws with a skipped
// animation, and a draw whose page is closed too early. After each step the belongings must match
// the prizes exactly, which finds a lost prize as well as a double payment. Each game starts with
// a new player, so that the free draws of one don't affect the next.
TEST(FestivalGames, NothingIsLostOrPaidTwice) {
    struct Buttons {
        FestivalGame game;
        const char *one, *ten;
    };
    const Buttons games[] = {{FestivalGame::pyramid, "bottom/once", "bottom/tenTimes"},
                             {FestivalGame::wheel, "left/one", "left/ten"},
                             {FestivalGame::digging, "left/one", "left/ten"}};
    for (const Buttons& each : games) {
        SCOPED_TRACE(keyOf(each.game));
        TestGame game;
        game.player.set(UPDATE_GOLD, 10000);
        game.run(0.5);
        std::string page = pageOf(each.game);
        Drawn drawn;
        FestivalActivity::openFestivalUI(keyOf(each.game));
        game.run(1);
        // A live view of the client's state, so freeTime below is always the current number.
        const FestivalGameState& record = festivalGames().of(each.game);
        int free = record.freeTime;
        game.server.switches.slow = 0.3;

        auto before = belongings(game);
        game.hand.tap(page + each.one);
        game.hand.tap(page + each.one);  // refused, because a draw is running
        EXPECT_THAT(game.said(), testing::Contains(lang(GameText::underWay)));
        awaitReward(game);
        game.run(1);  // a gold ticket is used automatically
        ASSERT_EQ(drawn.last.list.size(), 1u);
        EXPECT_EQ(belongings(game), withRewards(before, drawn.last));
        game.run(0.5);
        EXPECT_EQ(record.freeTime, free - 1);

        // draws again from the window, without the animation
        before = belongings(game);
        game.hand.tap("FestivalRewardUI/resultInfo/again");
        // The second tap must be ignored: freeTime falls by one more, not by two.
        game.hand.tap("FestivalRewardUI/resultInfo/again");
        game.run(1);
        EXPECT_EQ(record.freeTime, free - 2);
        EXPECT_FALSE(record.unshown);
        EXPECT_EQ(belongings(game), withRewards(before, drawn.last));
        closeReward(game);

        // draws ten times, and skips the animation in the middle. Free draws cost nothing
        before = belongings(game);
        // Computed before the tap, while freeTime still holds the old number. With 3 free draws
        // left, seven are paid and cost 700.
        before[GOLD_TID] -= 100 * (10 - record.freeTime);
        game.hand.tap(page + each.ten);
        game.run(0.5);
        ASSERT_TRUE(record.unshown);
        ASSERT_EQ(drawn.last.list.size(), 10u);
        game.hand.tap(page + "skip");
        game.run(0.6);
        EXPECT_TRUE(isRewardOpen());
        EXPECT_EQ(belongings(game), withRewards(before, drawn.last));
        closeReward(game);
        if (each.game != FestivalGame::wheel) game.hand.tap(page + "skip");  // turns the animation on again

        // leaves the page before the light stops: the prize is shown on return
        before = belongings(game);
        // The number has to be read here, because the gold spent on the ten draws can have earned
        // new free digs.
        if (record.freeTime == 0) before[GOLD_TID] -= 100;
        game.hand.tap(page + each.one);
        game.run(0.5);
        ASSERT_TRUE(record.unshown);
        uiManager().closeUI(Screen::FestivalUI);
        // Longer than the 15 seconds after which payAfterLeaving pays, so the prize is in the bag
        // before the page opens again. Showing it then must not pay a second time.
        game.run(20);
        EXPECT_FALSE(isRewardOpen());
        FestivalActivity::openFestivalUI(keyOf(each.game));
        game.run(1);
        EXPECT_TRUE(isRewardOpen());
        EXPECT_EQ(belongings(game), withRewards(before, drawn.last));
        closeReward(game);
        game.run(1);
        EXPECT_FALSE(isRewardOpen());
    }
}

// A player who taps quickly through the free draws must not run into a paid one by accident.
// Twenty more quick taps change nothing, and only a tap after a second's pause buys a draw.
TEST(FestivalGames, TapsAfterTheLastFreeDrawPayOnlyAfterAPause) {
    constexpr const char* again = "FestivalRewardUI/resultInfo/again";
    for (FestivalGame kind : {FestivalGame::wheel, FestivalGame::digging}) {
        SCOPED_TRACE(keyOf(kind));
        TestGame game;
        game.player.set(UPDATE_GOLD, 10000);
        FestivalActivity::openFestivalUI(keyOf(kind));
        game.run(1);
        const FestivalGameState& record = festivalGames().of(kind);
        game.hand.tap(pageOf(kind) + "left/one");
        awaitReward(game);
        // The sum is the number of draws that there will be when the free ones are used up.
        int draws = record.lotteryTime + record.freeTime;
        // The limit of 100 taps ends the loop if freeTime never reaches zero. The check below then
        // fails.
        for (int taps = 0; record.freeTime > 0 && taps < 100; ++taps) game.hand.rush(again);
        ASSERT_EQ(record.freeTime, 0);
        game.hand.rush(again, 20);
        EXPECT_EQ(record.lotteryTime, draws);
        game.run(1);
        game.hand.rush(again);
        game.run(1);
        EXPECT_EQ(record.lotteryTime, draws + 1);
    }
}

// The inner block ends the first game while the prize is still unshown, and the second one opens
// the same save file. The prize must arrive as one mail, and the draw must still count. The folder
// is declared first, so it outlives both games.
TEST(FestivalGames, LeavingTheGameBeforeTheWheelStopsMailsThePrize) {
    TempFolder folder;
    {
        TestGame game(folder.path + "/players.db");
        network().sendMsg(CS_LUCKY_RANDOM{1});
        game.run(0.3);
        EXPECT_TRUE(festivalGames().wheel.unshown);
    }
    TestGame game(folder.path + "/players.db");
    game.run(0.5);
    EXPECT_EQ(kept<MailInfo>().noReadMailNum(), 1);
    EXPECT_EQ(festivalGames().wheel.lotteryTime, 1);
}

// The player is back after about a second, well within the 30 seconds of mailMissedDraws. The
// prize is still mailed, because a new login from the title isn't a reconnect and no page is left
// to show it.
TEST(FestivalGames, GoingBackToTheTitleBeforeTheWheelStopsMailsThePrize) {
    TestHud game;
    game.logIn();
    network().sendMsg(CS_LUCKY_RANDOM{1});
    game.run(0.3);
    game.returnToTitle();
    game.logIn();
    game.run(0.5);
    EXPECT_EQ(kept<MailInfo>().noReadMailNum(), 1);
}

// Returns what the player had before.
static auto turnTheWheel(TestGame& game) {
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::wheel));
    game.run(0.5);
    // The snapshot has to be taken before the tap, or the price and the prize could already be
    // part of it.
    auto before = belongings(game);
    game.hand.tap(pageOf(FestivalGame::wheel) + "left/one");
    return before;
}

// The window names what the next turn would take: a free turn if there is one, and otherwise a
// medal.
TEST(FestivalGames, AFreeTurnOfTheWheelAsksForNoMedal) {
    TestGame game;
    server::grant(game.player, {{wheelMedal, 3}}, BagSource::OTHER);
    game.run(0.5);
    const std::string lines = "FestivalRewardUI/resultInfo/";
    for (bool isFree : {true, false}) {
        turnTheWheel(game);
        awaitReward(game);
        // Changes only the client's number, and the purse event then makes the window draw its
        // price lines again. The server still has free turns.
        if (!isFree) festivalGames().wheel.freeTime = 0;
        eventBus().dispatch(Event::PurseRefresh{});
        EXPECT_EQ(game.hand.find(lines + "free").isVisible(), isFree);
        EXPECT_EQ(game.hand.find(lines + "token").isVisible(), !isFree);
        closeReward(game);
    }
}

// Of the 13 free turns the first ten draws take 10, and 3 are left. The next ten then need 7
// medals, so the window shows 7/7 and no gold. After that draw neither free turns nor medals are
// left, and the window has to ask for gold.
TEST(FestivalGames, FreeTurnsAndMedalsTogetherPayForTen) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 1000);
    server::grant(game.player, {{wheelMedal, 7}}, BagSource::OTHER);
    server::festivalOf(game.player).wheel.free = tenDraws + 3;  // three are left for the next ten turns
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::wheel));
    game.run(1);
    game.hand.tap(pageOf(FestivalGame::wheel) + "left/ten");
    awaitReward(game);
    const std::string lines = "FestivalRewardUI/resultInfo/";
    EXPECT_TRUE(game.hand.find(lines + "token").isVisible());
    EXPECT_EQ(game.text(lines + "token/token"), "7/7");
    EXPECT_FALSE(game.hand.find(lines + "gold").isVisible());
    game.run(1);
    game.hand.tap(lines + "ten");
    game.run(1);
    EXPECT_EQ(server::countItem(game.player, wheelMedal), 0);
    EXPECT_TRUE(game.hand.find(lines + "gold").isVisible());
}

// The window says that the prize is in the bag, so the server mustn't mail it.
TEST(FestivalGames, ADrawAtTheEndOfTheWeekIsPaidIntoTheBag) {
    TestGame game;
    game.run(0.5);
    std::int64_t toTheEnd = server::operatedEnd(game.server) - game.server.now();
    // One second passes before the tap, so about two seconds of the week remain, while the wheel
    // turns for longer than that. The week therefore ends during the animation, and festivalOf
    // pays the old record.
    game.server.command("skip " + std::to_string(toTheEnd - 3));
    game.run(0.5);
    Drawn drawn;
    auto before = turnTheWheel(game);
    awaitReward(game);
    ASSERT_EQ(drawn.last.list.size(), 1u);
    EXPECT_EQ(festivalGames().wheel.lotteryTime, 0);  // the new week's count
    EXPECT_EQ(belongings(game), withRewards(before, drawn.last));
    // The id is the text with which mailWhatIsLeft sends prizes.
    EXPECT_TRUE(game.mailed(50127002).empty());
}

// The connection comes back within 30 seconds, so mailMissedDraws leaves the prize alone and the
// open page goes on to show it. It must reach the bag, with no mail beside it.
TEST(FestivalGames, ADrawWithALostConnectionIsPaidIntoTheBag) {
    TestHud game;
    game.logIn();
    game.run(0.5);
    Drawn drawn;
    auto before = turnTheWheel(game);
    game.run(0.5);
    game.server.dropAll();
    awaitReward(game);
    EXPECT_EQ(belongings(game), withRewards(before, drawn.last));
    EXPECT_EQ(kept<MailInfo>().noReadMailNum(), 0);
}

// The page stays closed for 20 seconds, longer than the 15 that payAfterLeaving waits. The window
// never opens here, so the server alone has to bring the prize into the bag.
TEST(FestivalGames, LeavingThePageBeforeTheLightStopsPaysIntoTheBag) {
    for (FestivalGame kind : {FestivalGame::wheel, FestivalGame::digging}) {
        SCOPED_TRACE(keyOf(kind));
        TestGame game;
        Drawn drawn;
        FestivalActivity::openFestivalUI(keyOf(kind));
        game.run(0.5);
        auto before = belongings(game);
        game.hand.tap(pageOf(kind) + "left/one");
        game.run(0.5);
        uiManager().closeUI(Screen::FestivalUI);
        game.run(20);
        ASSERT_EQ(drawn.last.list.size(), 1u);
        EXPECT_EQ(belongings(game), withRewards(before, drawn.last));
    }
}

// After the mail is sent, mailDraw answers with an empty draw, which makes the client forget the
// prize. Without that, opening the page would show it as if it had just been won.
TEST(FestivalGames, AMailedPrizeIsNotShownAsANewOne) {
    TestHud game;
    game.logIn();
    game.run(0.5);
    turnTheWheel(game);
    game.run(0.5);
    uiManager().closeUI(Screen::FestivalUI);
    game.server.dropAll();
    // More than the 30 seconds allowed for a reconnect, so the prize is mailed.
    game.server.skip(35);  // the player's time offline
    ASSERT_TRUE(game.until([] { return kept<MailInfo>().noReadMailNum() == 1; }));
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::wheel));
    game.run(0.5);
    EXPECT_FALSE(isRewardOpen());
}

// Both the prize and the choice to skip the animation belong to one player, so the event for going
// back to the login has to clear them.
TEST(FestivalGames, TheNextPlayerDoesNotSeeTheLastOnesPrizes) {
    TestGame game;
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::pyramid));
    game.run(1);
    game.hand.tap(pageOf(FestivalGame::pyramid) + "bottom/once");
    game.run(0.5);
    ASSERT_TRUE(festivalGames().pyramid.unshown);
    uiManager().closeUI(Screen::FestivalUI);
    // Set by hand, so that the last check has something to find cleared.
    festivalGames().withoutAnimation = {FestivalGame::pyramid};
    eventBus().dispatch(Event::BackLogin{});
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::pyramid));
    game.run(1);
    EXPECT_FALSE(isRewardOpen());
    EXPECT_TRUE(festivalGames().withoutAnimation.empty());
}

// The answer takes 4 seconds, and the taps on an egg come after one and two seconds. They must not
// disturb the request that is under way, so the reward window still has to open.
TEST(FestivalGames, TapsBeforeTheAnswerDoNotLoseTheEggsPrizes) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 1000);
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::eggs));
    game.run(1);
    game.server.switches.slow = 4;
    game.hand.tap(pageOf(FestivalGame::eggs) + "allOpen/open");
    for (int taps = 0; taps < 2; ++taps) {
        game.run(1);
        game.hand.rush(pageOf(FestivalGame::eggs) + "egg/item2");
    }
    awaitReward(game);
}

// The game is closed while its prize is still unshown. The window must open all the same and the
// prize must be in the bag. Only then is the game over and its page gone.
TEST(FestivalGames, AGameThatEndsDuringADrawShowsItsPrize) {
    TestGame game;
    game.run(0.5);
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::digging));
    game.run(1);
    auto before = belongings(game);
    Drawn drawn;
    game.hand.tap(pageOf(FestivalGame::digging) + "left/one");
    game.run(1);
    ASSERT_TRUE(festivalGames().digging.unshown);
    festivals().closeById(festivals().activityId(keyOf(FestivalGame::digging)));
    game.run(0.5);
    EXPECT_TRUE(isRewardOpen());
    EXPECT_EQ(belongings(game), withRewards(before, drawn.last));
    closeReward(game);
    EXPECT_FALSE(festivalGames().digging.isRunning());
    EXPECT_FALSE(festivalGames().shownPage);
}

TEST(FestivalGames, WhenOneEndsTheOthersGoOn) {
    TestGame game;
    game.run(0.5);
    std::set<FestivalGame> running{FestivalGame::pyramid, FestivalGame::wheel, FestivalGame::eggs,
                                   FestivalGame::digging};
    // A copy to loop over, because `running` loses an element in each round.
    const std::set<FestivalGame> all = running;
    for (FestivalGame over : all) {
        festivals().closeById(festivals().activityId(keyOf(over)));
        running.erase(over);
        for (FestivalGame kind : all)
            EXPECT_EQ(festivalGames().of(kind).isRunning(), running.contains(kind)) << keyOf(over) << keyOf(kind);
    }
}

// Puts one winner into each game's list, named after the game itself. If a page asked for the
// wrong list, the name in the first row would give it away.
TEST(FestivalGames, EachShowsItsOwnRecords) {
    TestGame game;
    for (auto [kind, button] : {std::pair{FestivalGame::pyramid, "check"},
                                {FestivalGame::wheel, "check"},
                                {FestivalGame::eggs, "record"},
                                {FestivalGame::digging, "check"}}) {
        game.server.world<server::FestivalWorld>().records[int(kind)] = {{keyOf(kind)}};
        FestivalActivity::openFestivalUI(keyOf(kind));
        game.run(1);
        game.hand.tap(pageOf(kind) + button);
        game.run(0.5);
        EXPECT_THAT(game.text("FestivalRecordUI/award/inner/item1/nametxt"), testing::StartsWith(keyOf(kind)));
        uiManager().closeUI(Screen::FestivalRecordUI);
        game.run(0.5);
    }
}

// A draw locks the button until something ends the wait. The server stays silent, so the test
// decides what that is: a refusal, 11 seconds without an answer, or a lost connection. Each
// successful asksAgain locks the button again for the next case.
TEST(FestivalGames, ARefusedOrLostDrawFreesTheButtons) {
    TestGame game;
    game.run(0.5);
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::pyramid));
    game.run(1);
    std::string button = pageOf(FestivalGame::pyramid) + "bottom/once";
    auto asksAgain = [&] {
        // otherwise the network layer drops the next request as a repetition
        game.receive(SC_SYS_PING{gameClock().getServerTime().seconds});
        // Reading the sent requests also clears them, so the size below counts only the new tap.
        game.sent<CS_LOTTERY>();
        game.hand.tap(button);
        return game.sent<CS_LOTTERY>().size() == 1;
    };
    game.server.switches.silent = true;
    EXPECT_TRUE(asksAgain());
    EXPECT_FALSE(asksAgain());
    game.receive(SC_LOTTERY_RESULT{.result = GameAnswer::cantPay, .level = 1});
    EXPECT_THAT(game.said(), testing::Contains(lang(texts::noGold)));
    EXPECT_TRUE(asksAgain());
    game.run(11);
    EXPECT_TRUE(asksAgain());
    eventBus().dispatch(Event::Disconnect{});
    EXPECT_TRUE(asksAgain());
}

// Draws until the gold is nearly gone, and the item must have come exactly once. This covers
// isOfUse both across requests and within ten draws, where the first one isn't in the bag yet.
// With a full bag the prize is mailed, so the bag and the mail are counted together.
TEST(FestivalGames, AnIllusionIsDrawnOnceAndNeverAgain) {
    constexpr int stag = 31511001, filler = 11010001;
    for (bool isBagFull : {false, true}) {
        TestGame game;
        // Fills the bag one item at a time until giveItem refuses. The call in the condition does
        // the work.
        while (isBagFull && server::giveItem(game.player, filler, 1, BagSource::OTHER)) {}
        game.player.set(UPDATE_GOLD, 100'000);
        for (int i = 0; i < 100; ++i) {
            network().sendMsg(CS_LOTTERY{10});
            game.run(0.1);
        }
        EXPECT_LT(game.player.data.gold, 1000);
        EXPECT_EQ(server::countItem(game.player, stag) + server::countMailed(game.player, stag), 1);
    }
}

// The egg was laid with a prize that the player has come to own since. Opening it must replace
// that prize by another best one, so the number of the item stays at 1.
TEST(FestivalGames, AnEggWithAnOwnedIllusionGivesAnotherBestPrize) {
    constexpr int stag = 31511001, stagPrize = 3111302;
    TestGame game;
    server::festivalOf(game.player).laid = {{stagPrize}};
    server::giveItem(game.player, stag, 1, BagSource::OTHER);
    Drawn drawn;
    network().sendMsg(CS_KICKEGG_OPENONE{1});
    game.run(0.2);
    EXPECT_EQ(server::countItem(game.player, stag), 1);
    ASSERT_EQ(drawn.last.list.size(), 1u);
    EXPECT_TRUE(drawn.last.list.front().isBest);
}

TEST(FestivalGames, TheBarShowsTheProgressBetweenBoxes) {
    struct Case {
        int draws;
        BoxBar begin;
        double percent;
    };
    // The eggs' bar begins at the first box, the others at zero draws.
    using enum BoxBar;
    // Five boxes make four sections of 25 percent if the bar begins at the first box. 15 draws are
    // halfway between 10 and 20, so 25 + 12.5 = 37.5. From zero there are five sections of 20
    // percent, and 7 draws give 20 + 2 / 5 * 20 = 28.
    const Case cases[] = {{0, fromFirstBox, 0},   {5, fromFirstBox, 0},    {15, fromFirstBox, 37.5},
                          {30, fromFirstBox, 75}, {60, fromFirstBox, 100}, {0, fromStart, 0},
                          {7, fromStart, 28},     {50, fromStart, 100}};
    TestClient game;
    FestivalGamesInfo& info = festivalGames();
    info.eggs.boxList = {{50}, {30}, {20}, {10}, {5}};
    for (const Case& each : cases) {
        info.eggs.lotteryTime = each.draws;
        EXPECT_DOUBLE_EQ(boxPercent(info.eggs, each.begin), each.percent) << each.draws;
    }
}

// Twelve draws reach the boxes at 5 and 10 but not the one at 20. With only 10 taken, the one at 5
// still waits and keeps the dot. Once both are taken, the unreached box alone must not show it.
TEST(FestivalGames, AnUnclaimedBoxKeepsItsRedDot) {
    TestClient game;
    for (FestivalGame kind : {FestivalGame::wheel, FestivalGame::eggs, FestivalGame::digging}) {
        FestivalGameState& record = festivalGames().of(kind);
        record.boxList = {{20}, {10}, {5}};
        record.lotteryTime = 12;
        record.gotBoxList = {{10}};
        EXPECT_TRUE(festivalGames().hasAward(kind));
        record.gotBoxList = {{10}, {5}};
        EXPECT_FALSE(festivalGames().hasAward(kind));
    }
}

// The wheel turns at full speed for half a second, and slows down for three. Then it stands on the prize for half a
// second.
TEST(FestivalGames, TheWheelSlowsDownAndStopsOnThePrize) {
    TestGame game;
    game.run(0.5);
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::wheel));
    game.run(1);
    // The server doesn't answer, so the test can send the prize for the place that it wants to
    // check.
    game.server.switches.silent = true;
    DisplayObject& pointer = game.hand.find(pageOf(FestivalGame::wheel) + "left/pointer");
    for (int place : {0, 3, 9}) {
        game.hand.tap(pageOf(FestivalGame::wheel) + "left/one");
        game.receive(SC_LUCKY_RANDOM{0, {{festivalGames().wheel.rewardList.at(std::size_t(place)).awardId}}});
        game.run(3.4);
        // Rotations can be negative, and adding two full turns brings them into the range from 0
        // to 360.
        auto angle = [&] { return std::fmod(pointer.getRotation() + 720, 360.f); };
        float speed = 0;
        for (float before = angle(), i = 0; i < 3; ++i, before = angle()) {
            game.run(0.03);
            // The degrees turned in 0.03 seconds. Adding 360 keeps the difference positive when
            // the pointer passes zero.
            speed = std::fmod(angle() - before + 360, 360.f);
            EXPECT_LT(speed, 5);  // the wheel stops smoothly
        }
        game.run(0.4);
        // Ten places of 36 degrees each: place 3 stands at 360 - 108 = 252. At this moment about
        // 3.9 seconds have passed, so the wheel rests but the window isn't open yet.
        EXPECT_NEAR(angle(), std::fmod(360 - 36.f * float(place), 360.f), 0.5);
        EXPECT_FALSE(isRewardOpen());
        game.run(0.6);
        EXPECT_TRUE(isRewardOpen());
        closeReward(game);
    }
}

// The client sends no request after the payment. The free dig can only appear because onDeed tells
// the client by itself.
TEST(FestivalGames, GoldSpentElsewhereBringsAFreeDigAtOnce) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 1000);
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::digging));  // so that the game isn't marked as new
    game.run(0.5);
    server::festivalOf(game.player).digging.free = 0;
    // Brings the zero to the client, so that the check before the payment starts without an award.
    network().sendMsg(CS_SEARCHGOLD_PANEL{});
    game.run(0.5);
    ASSERT_FALSE(festivalGames().hasAward(FestivalGame::digging));
    game.player.pay(UPDATE_GOLD, 300);
    game.run(0.5);
    EXPECT_TRUE(festivalGames().hasAward(FestivalGame::digging));
}

namespace {

// The record as it was saved before `earned` existed.
struct PlayedBefore {
    int draws = 0, free = 0;
    std::vector<int> boxes, unpaid;
    std::int64_t unpaidGold = 0;
    RECORD(draws, free, boxes, unpaid, unpaidGold)
};
struct FestivalBefore {
    PlayedBefore pyramid;
    RECORD(pyramid)
};

}

// Reads old bytes into the present record. The numbers must survive although `earned` and the
// other games are absent.
TEST(FestivalGames, DrawsSurviveAnUpdateOfTheServer) {
    server::FestivalRecord record;
    server::readSaved(server::savedBytes(FestivalBefore{{.draws = 20, .free = 12}}), record);
    EXPECT_EQ(record.pyramid.draws, 20);
    EXPECT_EQ(record.pyramid.free, 12);
}

// A recharge of 1000 earns 10 free draws. Using up the weekly ones leaves `earned` at 10, as
// payFor takes those first. The second week shows that only the earned draws are carried on: if
// the weekly ones were too, the number would grow each week.
TEST(FestivalGames, EarnedFreeDrawsStayAfterTheWeek) {
    TestGame game;
    server::did(game.player, {server::Did::recharge, 0, 1000});
    constexpr int earned = 10, free = server::FestivalRules::freeAtFirst;
    for (int i = 0; i < free; ++i) server::payFor(game.player, FestivalGame::pyramid, 1);
    ASSERT_EQ(server::festivalOf(game.player).pyramid.free, earned);
    for (int week = 0; week < 2; ++week) {
        game.server.skip(7 * 86400);
        game.run(0.5);
        EXPECT_EQ(server::festivalOf(game.player).pyramid.free, earned + free);
        EXPECT_EQ(server::festivalOf(game.player).wheel.free, server::FestivalRules::freeAtFirst);
    }
}

// If a game paid back more than it costs, players could draw without end.
TEST(FestivalGames, NoGamePaysBackTheGoldThatItCosts) {
    TestClient client;
    for (FestivalGame game : {FestivalGame::pyramid, FestivalGame::wheel, FestivalGame::eggs, FestivalGame::digging}) {
        double gold = 0, weights = 0;
        for (const FestivalPrizeRow* row : server::prizesOf(game)) {
            double won = row->award_type != 0 ? double(server::FestivalRules::poolAtFirst * row->cnt) / 100
                         : row->item_id == GOLD_CARD_TID
                             ? double(conf::item_data().at(GOLD_CARD_TID).effect_param1 * row->cnt)
                             : 0;
            gold += won * row->weight;
            weights += row->weight;
        }
        EXPECT_LT(gold / weights, 0.7 * double(server::FestivalRules::oneGold)) << keyOf(game);
    }
}

// The first request is the draw from the page. The six quick taps in the window may add just one
// more, which makes two.
TEST(FestivalGames, QuickTapsDrawOnlyOnceMore) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 10000);
    game.run(0.5);
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::digging));
    game.run(1);
    game.hand.tap(pageOf(FestivalGame::digging) + "left/ten");
    awaitReward(game);
    // The pause is needed, because taps right after the window opens could be ignored.
    game.run(2);
    game.hand.rush("FestivalRewardUI/resultInfo/ten", 6);
    game.run(1);
    EXPECT_EQ(game.sent<CS_SEARCHGOLD_RANDOM>().size(), 2u);
}

// On a slow connection the server's number of free draws arrives after the prizes.
TEST(FestivalGames, TheFreeDrawsLeftAreRightAtOnce) {
    for (FestivalGame kind : {FestivalGame::wheel, FestivalGame::digging}) {
        TestGame game;
        game.run(0.5);
        FestivalActivity::openFestivalUI(keyOf(kind));
        game.run(1);
        int free = festivalGames().of(kind).freeTime;
        game.hand.tap(pageOf(kind) + "left/one");
        game.run(0.5);
        // Slowed down only after the prizes have arrived, so the server's own number is still on
        // its way when the window opens. The client has to subtract the draw by itself.
        game.server.switches.slow = 3;
        awaitReward(game);
        auto& left = dynamic_cast<Label&>(game.hand.find("FestivalRewardUI/resultInfo/free"));
        EXPECT_EQ(left.getString(), lang(GameText::freeDraws, free - 1)) << keyOf(kind);
    }
}

TEST(FestivalGames, APriceIsRedOnlyIfThePlayerHasLessGold) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 60);
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::pyramid));
    game.run(1);
    auto isRed = [&](const char* price) {
        Color ink = dynamic_cast<Label&>(game.hand.find(pageOf(FestivalGame::pyramid) + price)).getFontColor();
        // Compares the channels instead of an exact colour, so the shade of red may change.
        return ink.r > ink.g;
    };
    for (std::int64_t one : {50, 70}) {
        // The price is changed only on the client, and the event makes the page draw it again.
        // With 60 gold, 50 stays normal and 70 turns red.
        festivalGames().pyramid.oneGold = one;
        eventBus().dispatch(Event::PyramidData{});
        EXPECT_EQ(isRed("bottom/one/onenumber"), one > 60) << one;
    }
}

// Without free digs the ten draws cost gold, and the gold spent earns new free digs through
// onDeed. The client must know the server's number after half a second, while the animation is
// still running.
TEST(FestivalGames, FreeDigsEarnedByAPaidDrawAreShownAtOnce) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 1000);
    server::festivalOf(game.player).digging.free = 0;
    FestivalActivity::openFestivalUI(keyOf(FestivalGame::digging));
    game.run(1);
    game.hand.tap(pageOf(FestivalGame::digging) + "left/ten");
    game.run(0.5);
    EXPECT_EQ(festivalGames().digging.freeTime, server::festivalOf(game.player).digging.free);
}
