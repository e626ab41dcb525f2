/*
 * Plays the rebate through client and server together: the announcement, the purchase, slow and
 * broken connections, and the end of the offer. Most tests tap through the real screens and then
 * compare the gold on the server or the windows that are open. Some also send the purchase packet
 * directly, to show that the server refuses by itself. The waits between steps give packets and
 * windows time to arrive. The last test only compares two configs.
 */
#include "config/ShopRow.h"
#include "core/ui/PopUps.h"
#include "modules/achieve/Achieve.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/dress/Dress.h"
#include "modules/hundredFeedback/HundredFeedbackInfo.h"
#include "modules/title/TitleServer.h"
#include "protocol/HundredFeedbackProtocol.h"

TEST(HundredFeedback, ItIsAnnouncedBoughtOnceAndPresentsItsTitle) {
    TestHud game;
    game.player.send(SC_HUNDRED_FEEDBACK_OPEN{});
    game.run(0.5);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::HundredFeedbackEnterUI));
    bool storyGoesOn = false;
    // Something queued for a later turn has to be shown while the offer is still open, so the card
    // must not hold up the queue.
    popUps().add({.turn = Turn::pursuit, .show = [&] { storyGoesOn = true; }});
    game.run(0.2);
    EXPECT_TRUE(storyGoesOn);
    // this window lies over the offer, and hides its button
    uiManager().openUI(Screen::AchieveGetUI, 2011, FactionAward{});
    game.run(0.5);
    EXPECT_FALSE(game.hand.find("HundredFeedbackEnterUI/award").isShown());
    uiManager().closeUI(Screen::AchieveGetUI);
    game.run(0.5);
    game.hand.run("tap award; wait 0.5");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::HundredFeedbackEnterUI));
    game.player.set(UPDATE_GOLD, 2000);
    // Gives the client time to hear of the new gold before it is spent.
    game.run(0.6);
    game.hand.run("tap btnBuy; tap TopTipsUI/ui/yes; wait 0.5");
    // The price is 980, so 1020 are left.
    EXPECT_EQ(game.player.data.gold, 2000 - 980);
    EXPECT_EQ(server::countItem(game.player, 7170002), 30);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::DressGetUI));
    EXPECT_TRUE(server::ownsTitle(game.player, HundredFeedbackInfo::titleId()));
    uiManager().closeUI(Screen::DressGetUI);
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::DressGetUI));  // the title is presented only once
    EXPECT_TRUE(game.hand.find("HundredFeedbackUI/bought").isShown());
    // Sent past the screen, which no longer offers the button. The gold must stay at 1020, as the
    // pack is already bought.
    network().sendMsg(CS_GET_HUNDRED_FEEDBACK_AWARD{});
    game.run(0.3);
    EXPECT_EQ(game.player.data.gold, 2000 - 980);
}

TEST(HundredFeedback, APurchaseWithALostConnectionIsShownAfterwards) {
    TestHud game;
    game.logIn();
    game.player.set(UPDATE_GOLD, 2000);
    game.run(1);
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    HundredFeedback::openHundredFeedbackUI();
    // The line is slow while the purchase is confirmed, and the connection is replaced half a
    // second later. The client then has to learn of the purchase from what the server sends after
    // the reconnection.
    game.server.switches.slow = 2;
    game.hand.run("wait 0.5; tap btnBuy; tap TopTipsUI/ui/yes; wait 0.5");
    game.server.switches.slow = 0;
    game.reconnect();
    game.run(5);
    EXPECT_EQ(game.player.data.gold, 2000 - 980);
    EXPECT_TRUE(game.hand.find("HundredFeedbackUI/bought").isShown());
    // The title is still presented, although the usual answer was cut off.
    ASSERT_TRUE(uiManager().isUIOpened(Screen::DressGetUI));
    uiManager().closeUI(Screen::DressGetUI);
    game.reconnect();
    game.run(2);
    // A second reconnection reports the same purchase, which must not present the title again.
    EXPECT_FALSE(uiManager().isUIOpened(Screen::DressGetUI));
}

TEST(HundredFeedback, OnASlowLineTheQuestionReturnsOnlyAfterARefusal) {
    // Both runs tap the buy button again while the first answer is on its way, and no second
    // question may appear then. Afterwards the question must come back only in the run where the
    // server refused.
    for (bool isRefused : {false, true}) {
        TestHud game;
        game.player.set(UPDATE_GOLD, 2000);
        game.run(0.6);
        HundredFeedback::openHundredFeedbackUI();
        game.server.switches.slow = 1;
        game.hand.run("wait 0.5; tap btnBuy; wait 1");
        // Writing to the data directly changes the gold without telling the client, so the client
        // lets the purchase through and the server refuses it.
        if (isRefused) game.player.data.gold = 0;  // the client still shows the old amount
        game.hand.run("tap TopTipsUI/ui/yes; wait 0.5; tap HundredFeedbackUI/btnBuy; wait 0.3");
        EXPECT_FALSE(uiManager().isUIOpened("TopTipsUI"));
        game.run(3);
        uiManager().closeUI(Screen::DressGetUI);
        game.run(0.5);
        if (isRefused) game.hand.run("tap HundredFeedbackUI/btnBuy; wait 0.3");
        EXPECT_EQ(uiManager().isUIOpened("TopTipsUI"), isRefused);
    }
}

TEST(HundredFeedback, AfterAWeekItIsOver) {
    TestHud game;
    // Seven steps of 86400 seconds make 604800, a whole week.
    for (int day = 0; day < 7; ++day) game.server.command("skip 86400");
    game.player.set(UPDATE_GOLD, 2000);
    game.run(0.6);
    HundredFeedback::openHundredFeedbackUI();
    game.hand.run("wait 0.3; tap btnBuy; wait 0.3");
    EXPECT_FALSE(game.hand.find("time").isShown());
    // The server has to refuse too, not just the screen: the gold stays at 2000.
    network().sendMsg(CS_GET_HUNDRED_FEEDBACK_AWARD{});
    game.run(0.3);
    EXPECT_EQ(game.player.data.gold, 2000);
}

TEST(HundredFeedback, TheQuestionClosesWhenTheOfferEnds) {
    TestHud game;
    // 604790 seconds are 10 short of the week, so the question can still be opened, and the 15
    // seconds below pass the end while it is open.
    game.server.command("skip 604790");
    game.run(0.6);
    HundredFeedback::openHundredFeedbackUI();
    game.hand.run("wait 0.5; tap btnBuy; wait 0.5");
    EXPECT_TRUE(uiManager().isUIOpened("TopTipsUI"));
    game.run(15);
    EXPECT_FALSE(uiManager().isUIOpened("TopTipsUI"));
}

TEST(HundredFeedback, ItsIconDisappearsWhenTheOfferEnds) {
    TestHud game(60);
    EXPECT_TRUE(game.shows("topright/activity/hundredfeedback"));
    game.server.command("skip 604790");
    game.run(1);
    // Shortly before the end the icon must still be there. Only the 12 seconds that follow go past
    // the remaining 10.
    EXPECT_TRUE(game.shows("topright/activity/hundredfeedback"));
    game.run(12);
    EXPECT_FALSE(game.shows("topright/activity/hundredfeedback"));
    // Another activity's icon stays, so the end of the offer removes just its own.
    EXPECT_TRUE(game.shows("topright/activity/investplan2"));
}

TEST(HundredFeedback, TheShopRecommendsItOnlyForItemsOfItsPack) {
    TestClient game;
    for (const AdvertisementRow& row : conf::advertisement_push().rows()) {
        constexpr int rebate = 1;
        if (row.complete_type != rebate) continue;
        // Exactly one award of the pack has to match the item that the row recommends it for. The
        // item's id is printed if a row fails.
        EXPECT_EQ(std::ranges::count(HundredFeedbackInfo::pack(), row.buy_id, &Award::itemTId), 1) << row.buy_id;
    }
}
