/*
 * Checks the comparison of two players' power from both ends. One test plays against the simulated
 * server and compares the sums of the category figures with the totals that the server keeps for
 * both players. The other feeds hand-written answers to the client, so the rows of the list can be
 * counted exactly while answers arrive and categories are folded.
 */
#include "core/ui/ListView.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/TestHud.h"
#include "modules/master/ClosedEntry.h"
#include "modules/unused/powerComparison/PowerComparison.h"
#include "protocol/SystemProtocol.h"

TEST(PowerComparison, TheServersCategoriesAddUpToEachPlayersPower) {
    TestGame game(50);
    Power::openPowerComparisonUI("equip", FIRST_BOT);
    game.run(1.5);
    std::int64_t own = 0, other = 0;
    for (const PowerComparison::Category& category : kept<PowerComparison>().getPowerComparisonData()) {
        own += category.own;
        other += category.other;
    }
    EXPECT_EQ(own, game.player.data.fight);
    EXPECT_EQ(other, game.server.find(FIRST_BOT)->data.fight);
    EXPECT_EQ(game.text("lvComparison/inner/item3/lblItemName"), "兵刃");
}

TEST(PowerComparison, ShowsTheRequestedPlayerAndWhereverOneOfBothHasPower) {
    TestClient game;
    const PlayerId rival{5};
    Power::openPowerComparisonUI("fight", rival);
    auto rows = [&] { return dynamic_cast<ListView&>(game.hand.find("lvComparison")).getItemNum(); };
    // Category 3 becomes three rows: its heading, entry 1 (7 against 0) and entry 2 (0 against 3).
    // Entry 99 and category 77 get no row, and the 5 of entry 99 is left out of the heading's 7.
    const SC_FIGHT_EVALUATE own{1, 0, {{3, {{1, 7}, {99, 5}}}, {4, {{2, 1}}}, {77, {{1, 9}}}}};
    game.receive(own);
    // An answer about player 6 must not fill the window, which was opened for player 5.
    game.receive(SC_OTHER_FIGHT_EVALUATE{
        .playerId = PlayerId(6), .playerName = "别人", .playerPower = 10, .items = {{1, {{1, 10}}}}});
    EXPECT_EQ(rows(), 0);

    game.receive(
        SC_OTHER_FIGHT_EVALUATE{.playerId = rival, .playerName = "对手", .playerPower = 3, .items = {{3, {{2, 3}}}}});
    game.receive(own);  // a second one adds nothing
    game.run(1);
    EXPECT_EQ(rows(), 4);  // two categories, and the two entries of the first
    EXPECT_EQ(game.text("lvComparison/inner/item1/player1Info/lblValue"), "7");
    EXPECT_EQ(game.text("lvComparison/inner/item2/player2Info/lblValue"), "0");
    // Row 4 is the heading of category 4. Opening it adds its one entry, and folding category 3
    // then takes two rows away: 4, 5, 3.
    game.hand.tap("lvComparison/inner/item4/lblItemName");
    EXPECT_EQ(rows(), 5);
    game.hand.tap("lvComparison/inner/item1/lblItemName");
    EXPECT_EQ(rows(), 3);

    game.receive(SC_CLOSED_ENTRY{"{\"block_id\": [" + std::to_string(ENTRY_POWER_COMPARISON) + "]}"});
    EXPECT_FALSE(uiManager().isUIOpened(Screen::PowerComparisonUI));
    EXPECT_EQ(game.said(), list(lang(70549)));
}
