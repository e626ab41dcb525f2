/*
 * Plays the activity through the panel: going to the monsters, gaining experience, buying and
 * using an item, and the end. It reads the labels and presses the buttons of the real panel, with
 * server commands supplying items and ending the activity.
 */
#include "core/utils/Lang.h"
#include "modules/battleScene/TestHud.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/shop/Shop.h"

static const std::string panel = "layLeftMid/MultiExpOnHookUI/taskView/taskLayer/";

TEST(MultiExpOnHook, ThePanelLeadsToMonstersAndCountsWhatTheyBring) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::MULTIPLE_EXP_ONHOOK);
    game.run(1);
    EXPECT_FALSE(game.shows("lefttask"));
    EXPECT_EQ(game.read(panel + "expTxt"), lang(6302, 0));
    game.press(panel + "gotoBtn");
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 300));
    // Any text other than the one for 0 shows that a hunt was counted and its packet reached the
    // panel.
    ASSERT_TRUE(game.until([&] { return game.read(panel + "expTxt") != lang(6302, 0); }, 60));

    // The player has no item that multiplies the experience further, but can buy one at once.
    onHook().stopOnHook();
    game.press(panel + "icon1");
    game.run(0.3);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ShopQuickBuyUI));
    uiManager().closeUI(Screen::ShopQuickBuyUI);
    // With three pieces owned, the same tap must now open the window for using them instead of the
    // shop.
    game.server.command("give 5040001 3");
    game.run(0.3);
    game.press(panel + "icon1");
    game.run(0.3);
    game.hand.tap("BagUseUI/max");
    EXPECT_EQ(game.text("BagUseUI/txtcnt"), "1") << "more can't be taken at once";
    uiManager().closeUI("BagUseUI");
    game.server.command("activity end");
    game.run(0.5);
    EXPECT_TRUE(game.shows("lefttask"));
    EXPECT_FALSE(game.player.hasBuff(3310501));
}
