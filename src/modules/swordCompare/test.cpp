/*
 * Plays the tower activity through the client with a test server behind it, and checks what the
 * player sees and what he is paid. Most tests take the same path: begin the activity, enter by
 * button or message, wait until the battle panel is open, decide the fight with server commands
 * such as "slay" and "die", then leave and read texts, windows or player data. The tests about a
 * restart of the game build a second TestHud on the same database file.
 */
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/item/AwardPopups.h"
#include "modules/mount/MountLogic.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/swordCompare/SwordCompare.h"
#include "modules/swordCompare/SwordCompareInfo.h"
#include "modules/swordCompare/ui/SwordCompareScreens.h"
#include "server/World.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

// Asks swordCompareInfo again on each call, so the conditions given to until see the present
// values and not an old copy.
static const SC_PVPPT_PERSON_INFO& standing() { return swordCompareInfo().person(); }

// Kills opponents until the layer changes.
static void climb(TestHud& game) {
    // The loop ends on a change in either direction. It gives up after 20 rounds of 1.5 seconds,
    // 30 in all, and reports nothing, so callers check the layer themselves.
    int before = standing().curLayer;
    for (int i = 0; i < 20 && standing().curLayer == before; ++i) {
        game.server.command("slay 1");
        game.run(1.5);
    }
}

TEST(SwordCompare, FromTheFirstLayerToTheResult) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::SWORD_COMPARE);
    game.run(0.5);
    // Opened before the tower's window only to see below that entering closes it too.
    uiManager().openUI(Screen::MountUI, "");
    SwordCompare::openEnterUI();
    game.run(0.6);
    // Taken before the first fight, as the gain is checked at the very end.
    std::int64_t lilian = game.player.data.lilian;
    game.hand.tap("SwordCompareWindowUI/page:page/bottom/btnEnter");
    game.run(3);
    EXPECT_EQ(standing().killNum, 0) << "he reads how the tower is climbed, and doesn't fight behind that";
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::MountUI)) << "what lay beneath the tower's window would hide his fight";
    ASSERT_EQ(standing().curLayer, 1);
    // Nothing in the test starts auto-fight: the battle panel does so itself when it is shown for
    // an entry.
    EXPECT_TRUE(onHook().getIsAutoBattle());
    uiManager().openUI(Screen::SwordCompareRankUI, {});
    climb(game);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::SwordCompareRankUI)) << "he reads it while he fights by himself";
    uiManager().closeUI(Screen::SwordCompareRankUI);
    EXPECT_EQ(standing().curLayer, 2);
    game.run(2);
    EXPECT_TRUE(onHook().getIsAutoBattle());
    // Stopped by hand while the question is still to be answered: the next climb shows the panel
    // again, and that must neither start auto-fight nor close the question.
    onHook().stopOnHook();
    game.hand.tap("SwordCompareBattleUI/btnExit");
    climb(game);
    game.run(2);
    game.hand.tap("TipsUI/ui/no");             // the question stays open on the next layer
    EXPECT_FALSE(onHook().getIsAutoBattle());  // stopped auto-fight stays off on the next layer
    EXPECT_EQ(standing().curLayer, 3);
    EXPECT_EQ(game.text("SwordCompareBattleUI/newLayerTip/txtNum"), "3");

    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::ItemAwardUI2); }, 4));  // the layer's award
    uiManager().closeUI(Screen::ItemAwardUI2);
    game.server.command("slay 3");  // enough to climb, but the player dies first
    game.server.command("die");
    game.run(0.5);
    game.hand.tap("BattleDeadUI/home");
    // A death costs one layer, from 3 to 2, while maxArriveLayer keeps the 3.
    EXPECT_TRUE(game.until([] { return standing().curLayer == 2; }, 10));
    // The wait proves that the kills made just before the death don't lift him again later.
    game.run(2);
    EXPECT_EQ(standing().curLayer, 2);
    EXPECT_EQ(standing().maxArriveLayer, 3);

    // climb returns as soon as the layer changes, when the panel may still be closed. Each round
    // therefore waits up to 4 seconds for it. If it doesn't come, the loop ends and the check
    // below fails instead of the test hanging.
    auto isInside = [] { return uiManager().isUIOpened(Screen::SwordCompareBattleUI); };
    while (standing().curLayer < SwordCompareDefine::MAX_LAYER && game.until(isInside, 4)) climb(game);
    ASSERT_EQ(standing().curLayer, SwordCompareDefine::MAX_LAYER);
    EXPECT_EQ(swordCompareInfo().top().curOwnerPlayerId, game.player.id);

    game.run(9);
    uiManager().closeUI("ItemFastUseUI");
    game.hand.tap("SwordCompareBattleUI/btnExit");
    game.run(0.3);
    game.hand.tap("TipsUI/ui/yes");
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareAccountUI); }, 8));
    game.run(0.5);
    EXPECT_EQ(game.text("SwordCompareAccountUI/content/txtLayer"), "9");
    // Compared with the amount from before the entry, so it covers the whole visit.
    EXPECT_GT(game.player.data.lilian, lilian);
    game.hand.tap("SwordCompareAccountUI/content/btnRank");
    game.run(0.5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::SwordCompareRankUI));
}

TEST(SwordCompare, ADeathOnTheLowestLayerCostsNoKills) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::SWORD_COMPARE);
    game.run(0.5);
    network().sendMsg(CS_PVPPT_ENTER{});
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareBattleUI); }));
    game.run(0.5);
    // Auto-fight is off here and again after the revival, so that the commands alone make the
    // kills. The count is 1 after the death and 2 after the next kill, which shows that the death
    // took nothing away.
    onHook().stopOnHook();
    game.server.command("slay 1");
    game.server.command("die");
    game.run(0.5);
    EXPECT_EQ(standing().killNum, 1);
    game.hand.tap("BattleDeadUI/home");
    ASSERT_TRUE(game.until([&] { return !game.player.isDead(); }));
    onHook().stopOnHook();
    game.server.command("slay 1");
    game.run(0.3);
    EXPECT_EQ(standing().killNum, 2);
}

TEST(SwordCompare, ALateRankingDoesntOpenAWindow) {
    TestHud game(60);
    SwordCompare::openEnterUI();
    game.run(0.6);
    // With slow answers the window can be closed while the ranking is still on its way. In the
    // first round it is closed and the ranking must not appear; in the second it stays open and
    // the ranking must.
    game.server.switches.slow = 0.3;
    for (bool waits : {false, true}) {
        game.hand.tap("SwordCompareWindowUI/page:page/btnRank");
        if (!waits) uiManager().closeUI(Screen::SwordCompareWindowUI);
        game.run(0.6);
        EXPECT_EQ(uiManager().isUIOpened(Screen::SwordCompareRankUI), waits);
        // The second round needs the window again, as its button is tapped there.
        if (!waits) SwordCompare::openEnterUI();
        game.run(0.6);
    }
}

TEST(SwordCompare, ALostConnectionWhileClimbingLeadsToTheNextLayer) {
    TestHud game(60);
    game.logIn();
    game.begin(ACTIVITY_ID::SWORD_COMPARE);
    game.run(0.5);
    network().sendMsg(CS_PVPPT_ENTER{});
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 20));
    game.server.command("slay 3");
    std::int64_t firstLayer = game.player.data.mapId;
    // Waits for the map and not for the layer, so that the connection is lost right after the move
    // to the next map. Layer 2 and auto-fight must then both arrive through the new connection.
    ASSERT_TRUE(game.until([&] { return game.player.data.mapId != firstLayer; }));
    game.reconnect();
    ServerTime end = playHallInfo().getTime(ACTIVITY_ID::SWORD_COMPARE).value_or(ServerTime{});
    // The difference is in seconds, so at most four minutes may be left.
    EXPECT_LE(end - gameClock().getServerTime(), 240) << "not the hours of the activity";
    ASSERT_TRUE(game.until([] { return standing().curLayer == 2; }, 30));
    game.run(3);
    EXPECT_TRUE(onHook().getIsAutoBattle());
}

TEST(SwordCompare, AfterAServerRestartTheResultIsShownAtHome) {
    TestHud game(60);
    game.logIn();
    game.begin(ACTIVITY_ID::SWORD_COMPARE);
    game.run(0.5);
    network().sendMsg(CS_PVPPT_ENTER{});
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareBattleUI); }));
    game.server.command("slay 1");
    server::world(game.server).close(game.server);
    // Only when the client has noticed the loss does the wait for the result begin, so the window
    // found is one that opens after it.
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareAccountUI); }, 20));
}

TEST(SwordCompare, EarningsArePaidAfterARestart) {
    // Declared outside the block, so the folder outlives the first game. The end of the block
    // destroys that game, and the second one opens the same file.
    TempFolder folder;
    std::int64_t before = 0;
    {
        TestHud game(60, folder / "players.db");
        before = game.player.data.lilian;
        game.begin(ACTIVITY_ID::SWORD_COMPARE);
        game.run(0.5);
        network().sendMsg(CS_PVPPT_ENTER{});
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareBattleUI); }));
        game.server.command("slay 1");
        game.run(16);  // fights are saved every fifteen seconds
        // The visit is still open, so nothing may have been paid yet. The earnings may only show
        // up in the second game.
        EXPECT_EQ(game.player.data.lilian, before);
    }
    TestHud game(60, folder / "players.db");
    EXPECT_GE(game.player.data.lilian, before + 40);
}

TEST(SwordCompare, TheLastRankingSurvivesARestart) {
    TempFolder folder;
    {
        TestHud game(60, folder / "players.db");
        game.begin(ACTIVITY_ID::SWORD_COMPARE);
        game.run(0.5);
        game.player.ask(CS_PVPPT_ENTER{});
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareBattleUI); }));
        // One kill gives him a line in the ranking, which the second game must still know.
        game.server.command("slay 1");
        game.player.ask(CS_PVPPT_EXIT{});
    }
    TestHud game(60, folder / "players.db");
    // A ranking that arrives without the tower's window opens nothing, so the window has to be
    // open before the request.
    uiManager().openUI(Screen::SwordCompareWindowUI);
    network().sendMsg(CS_PVPPT_LOG{});
    game.run(0.5);
    EXPECT_EQ(game.text("SwordCompareRankUI/rankList/inner/item1/txtName"), game.player.data.playerName);
}

TEST(SwordCompare, SeveralVisitsArePaidLikeOne) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::SWORD_COMPARE);
    game.run(0.5);
    int allKills = 0;
    // One whole visit: enters, kills, leaves, compares the result with the player's own line in
    // the ranking, and returns the lilian gained. Both windows are closed at the end, or the next
    // visit would find the old result open and not wait for its own.
    auto gainOfVisit = [&](int kills) {
        std::int64_t before = game.player.data.lilian;
        network().sendMsg(CS_PVPPT_ENTER{});
        EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareBattleUI); }));
        game.run(0.5);
        game.server.command("slay " + std::to_string(kills));
        network().sendMsg(CS_PVPPT_EXIT{});
        EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareAccountUI); }));
        game.run(0.5);
        std::string score = game.text("SwordCompareAccountUI/content/txtScore");
        game.hand.tap("SwordCompareAccountUI/content/btnRank");
        game.run(0.5);
        EXPECT_EQ(game.text("SwordCompareRankUI/myRank/txtScore"), score);
        // The ranking counts the kills of all visits, 2 after the first and 2 + 1 = 3 after the
        // second. The total grows inside this check, which must therefore run exactly once for
        // each visit.
        EXPECT_EQ(game.text("SwordCompareRankUI/myRank/txtKill"), std::to_string(allKills += kills));
        uiManager().closeUI(Screen::SwordCompareRankUI);
        uiManager().closeUI(Screen::SwordCompareAccountUI);
        game.run(1);
        return game.player.data.lilian - before;
    };
    EXPECT_GE(gainOfVisit(2), 40);
    // The second visit gains less than 10, so the 40 or more of the first can't have been paid
    // again.
    EXPECT_LT(gainOfVisit(1), 10);
}

TEST(SwordCompare, TheWinnersPrizeIsPaidOnceADay) {
    constexpr int textUnranked = 50155002;
    TestHud game(60);
    game.begin(ACTIVITY_ID::SWORD_COMPARE);
    game.run(0.5);
    auto firstPrizes = [&] { return server::countItem(game.player, SwordCompareDefine::AWARD_OF_RANK); };
    // The first round wins the prize. The second plays the same way, but is told on entry that it
    // is unranked, shows that text as its rank, and leaves the count of prizes at 1.
    for (bool isFirstTime : {true, false}) {
        network().sendMsg(CS_PVPPT_ENTER{});
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareBattleUI); }));
        game.run(1);
        EXPECT_EQ(game.hasSaid(textUnranked), !isFirstTime);
        game.server.command("slay 9");
        game.run(3);
        // Ends the play on the server, so here the result comes without the player asking to
        // leave.
        game.player.currentPlay()->end();
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareAccountUI); }));
        game.run(0.5);
        EXPECT_EQ(game.text("SwordCompareAccountUI/content/txtRank"), isFirstTime ? "1" : lang(texts::unranked));
        EXPECT_EQ(firstPrizes(), 1);
        uiManager().closeUI(Screen::SwordCompareAccountUI);
        game.run(1);
    }
}

TEST(SwordCompare, WithoutPointsThereAreNoAwards) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::SWORD_COMPARE);
    game.run(0.5);
    network().sendMsg(CS_PVPPT_ENTER{});
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareBattleUI); }));
    network().sendMsg(CS_PVPPT_EXIT{});
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::SwordCompareAccountUI); }));
    game.run(0.5);
    // He left without a kill, so sumOf gives an empty list and the table is hidden.
    EXPECT_FALSE(game.hand.find("SwordCompareAccountUI/tvAward").isShown());
}

TEST(SwordCompare, TheResultSumsAllAwardsAndDoublesAllButTheWinnersPrize) {
    TestClient client;
    auto countOf = [](const Awards& awards, int item) {
        // An item that isn't in the list counts as 0, so a missing award fails the comparison
        // instead of ending the test with a null pointer.
        auto* found = findIn(awards, item, &Award::itemTId);
        return found ? found->cnt : 0;
    };
    constexpr int boundGold = 1030001;
    TowerResult result{.rank = 1, .highestLayer = 3, .scoreGrade = 2};
    Awards once = SwordCompareAccountUI::sumOf(result, false), twice = SwordCompareAccountUI::sumOf(result, true);
    // Layers 1 to 3 and the one grade below scoreGrade 2 give four amounts, 310 together, which
    // makes 620 when doubled.
    EXPECT_EQ(countOf(once, boundGold), 50 + 80 + 100 + 80);
    EXPECT_EQ(countOf(twice, boundGold), 2 * countOf(once, boundGold));
    EXPECT_EQ(countOf(twice, SwordCompareDefine::AWARD_OF_RANK), 1);
    // No layer was reached, no grade lies below 1 and rank 2 has no prize, so nothing is left to
    // sum.
    EXPECT_TRUE(SwordCompareAccountUI::sumOf({.rank = 2, .scoreGrade = 1}, false).empty());
}
