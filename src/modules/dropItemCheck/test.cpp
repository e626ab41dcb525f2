/*
 * Tests the daily count of drops from the monster's gift to the screen and the bag: the limit and
 * its reset, which piles may go to the market, and bosses whose drops ignore the limit.
 */
#include "modules/bag/BagFixture.h"
#include "modules/dropItemCheck/DropItemCheck.h"
#include "server/Awards.h"
#include "server/World.h"

using namespace sample;

TEST(DropItemCheck, DropsAreCountedUpToTheirLimitForADay) {
    ItemGame game;
    auto drop = [&](Award thing) {
        server::grant(game.player, {thing}, BagSource::DROP);
        game.run(0.3);
    };
    uiManager().openUI(Screen::DropItemCheckUI);
    EXPECT_TRUE(game.hand.find("noItemTxt").isVisible());
    drop({potion, 2});
    drop({stone, 60});
    // Only 40 of these 60 still fit under the limit of 100.
    drop({stone, 60});
    EXPECT_EQ(game.textsIn("DropItemCheckUI"), "已满 100/100|掉落：2/无上限|");
    EXPECT_EQ(Bag::getCntByItemTId(stone), 100);

    game.server.skip(86400);
    game.run(0.3);
    EXPECT_TRUE(game.hand.find("noItemTxt").isVisible());
    drop({stone, 5});
    EXPECT_EQ(game.textsIn("DropItemCheckUI"), "掉落：5/100|");
}

TEST(DropItemCheck, DropsMayBeSoldOnTheMarketAndGiftsMayNot) {
    ItemGame game;
    game.give({{stone, 2}}, BagSource::OTHER);
    server::grant(game.player, {{stone, 3}}, BagSource::DROP);
    game.run(0.1);
    for (const auto& [pos, pile] : Bag::getBagByType(BagType::BAG)) {
        // The size tells the two piles apart: the 3 dropped stones may be sold, the 2 given ones
        // may not.
        if (pile.itemTId == stone) EXPECT_EQ(Bag::isItemCanBeSoldInMarket(pile.itemId), pile.cnt == 3);
    }
    EXPECT_EQ(Bag::getCntByItemTId(stone), 5);
}

TEST(DropItemCheck, ABossDropsBeyondTheDailyLimit) {
    TestWorld game(60);
    // Uses up the whole limit, so that whatever is gained below lies beyond it.
    server::grant(game.player, {{stone, 100}}, BagSource::DROP);
    constexpr int tiger = 352;
    // a boss that respawns could be hunted all day, so it drops nothing beyond the limit
    for (auto [respawn, gain] : {std::pair{0, 2}, {20, 0}}) {
        std::int64_t before = server::countItem(game.player, stone);
        // This ordinary drop must add nothing in either case; the 2 stones in the first come from
        // the boss.
        server::grant(game.player, {{stone, 1}}, BagSource::DROP);
        server::Monster& beast = *game.monster(game.spawn(tiger, {100, 0}));
        beast.respawn = respawn;
        server::hurt(beast, game.player, beast.data.hp);
        EXPECT_EQ(server::countItem(game.player, stone), before + gain) << respawn;
    }
}
