/*
 * Plays through the step awards with a client and a server: one claim from reached step to
 * payment, the scrolling of the hall's tabs, and a check of the award table against the growth
 * lines.
 */
#include "config/AdvanceAwardRow.h"
#include "core/utils/Lang.h"
#include "modules/advanceReward/AdvanceReward.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/item/ui/ClaimRow.h"
#include "modules/mount/MountServer.h"
#include "modules/operateActivity/ActivityHall.h"
#include "server/Deeds.h"

TEST(AdvanceReward, AReachedStepPaysOnceAndOpensItsLine) {
    TestHud game;
    game.server.command("line TYPE_ZQ 14");
    // The step deed makes the server send its record again, now with step 14.
    server::did(game.player, {server::Did::step, TYPE_ZQ, 14});
    game.run(0.5);
    ASSERT_TRUE(kept<AdvanceRewardInfo>().getHasAdvanceAward(1));
    uiManager().openUI(Screen::OperateActivityHallUI, "advance1");
    game.hand.wait(0.5);
    auto& list = dynamic_cast<ListView&>(game.hand.find("page:advance1/content"));
    // Places count from 1. The name is looked up at each call, because a claim changes the order
    // of the rows.
    auto row = [&](int place) { return "page:advance1/content/inner/" + list.getItem(place)->getName(); };
    // Step 14 is written as big step 3 with 1 star; this award needs only big step 2.
    EXPECT_EQ(game.text(row(1) + "/desc"), lang(84711, lang(12101), "3 阶 1 星", "2 阶"));
    std::int64_t reins = server::countItem(game.player, 7122001);
    game.hand.run("tap " + row(1) + "/get; wait 0.2");
    EXPECT_EQ(server::countItem(game.player, 7122001), reins + 10);
    EXPECT_EQ(game.text(row(5) + "/desc"), lang(84719, lang(12101), "2 阶"));  // the taken award moved to the end
    network().sendMsg(CS_LOOP_ACTIVITY_JINJIE{1, 101});
    game.run(0.2);
    EXPECT_EQ(server::countItem(game.player, 7122001), reins + 10);
    // The second row's goal, big step 4, is above step 14, so the tap must give the reason and no
    // award.
    game.hand.run("wait 3; tap " + row(2) + "/get; wait 0.2");
    EXPECT_THAT(game.said(), testing::Contains(lang(84712, lang(12101), "4 阶")));
    game.hand.run("tap page:advance1/top/link; wait 0.5");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::OperateActivityHallUI));
    EXPECT_TRUE(uiManager().isUIOpened("MountUI"));
}

TEST(AdvanceReward, TheHallScrollsToTheTabThatItOpens) {
    TestHud game(90);
    uiManager().openUI(Screen::OperateActivityHallUI, "advance10");
    game.hand.wait(0.5);
    auto& tabs = dynamic_cast<ListView&>(game.hand.find("OperateActivityHallUI/tabs"));
    DisplayObject& last = *tabs.getItem(tabs.getItemNum());
    // The last tab's centre, in the list's own coordinates, shows whether the list has scrolled to
    // it.
    EXPECT_GT(tabs.convertToNodeSpace(last.convertToWorldSpace(last.centerInner())).y, 0);
}

TEST(AdvanceReward, EveryAwardsStepExistsInItsLine) {
    TestHud game;
    for (const AdvanceAwardRow& row : conf::advance_award().rows()) {
        const MountKind* line = AdvanceReward::growthLineOf(row.kind);
        ASSERT_TRUE(line) << row.id;
        // A step beyond the line's last one could never be reached, and its award never claimed.
        EXPECT_LE(row.step, line->lastStep()) << row.id;
    }
}
