/*
 * Tests gifts of flowers from the tap on the screen to the window of the receiver. Most tests use
 * ChatGame, in which the player has a partner, game.other, who can give, receive, leave and come
 * back. Some send through the screen and others ask the server directly with CS_FLOWER_WOO. The
 * last two hand SC_FLOWER_ACCEPT messages straight to the client, to check how the window names
 * its givers and when it closes.
 */
#include "core/dialogs/PlayerMenuUI.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatFixture.h"
#include "modules/friend/FriendServer.h"
#include "modules/presentFlower/PresentFlowerDefine.h"
#include "modules/presentFlower/PresentFlowerInterface.h"
#include "modules/shop/Shop.h"
#include "protocol/MailProtocol.h"

using namespace PresentFlowerDefine;

TEST(Flowers, TheBestOwnedOnesAreSentAndMissingOnesOffered) {
    ChatGame game;
    server::makeFriends(game.player, game.other);
    // The player owns none of Flower3ID, so FlowerRecommend() chooses Flower2ID when the screen
    // opens for a friend.
    server::giveItem(game.player, Flower1ID, 10, BagSource::OTHER);
    server::giveItem(game.player, Flower2ID, 3, BagSource::OTHER);
    game.run(0.2);

    PresentFlowerInterface::openPresentFlowerUI(game.other.id);
    // The maximum is the smaller of the 3 owned and maxAtOnce, so the tap on "add" that follows
    // can't go beyond 3.
    game.hand.tap("selectinfo/max");
    game.hand.tap("selectinfo/add");
    // An item that isn't a flower refreshes the bag, too. The chosen 3 has to survive that.
    server::giveItem(game.player, 7170001, 1, BagSource::OTHER);
    game.run(0.2);
    EXPECT_EQ(game.text("selectinfo/flowerNum/txtinput"), "3");
    game.hand.tap("selectinfo/send");
    game.run(0.2);
    EXPECT_EQ(game.text("playerlist/inner/item1/fovar"), "亲密度 300");
    EXPECT_EQ(game.text("flower2/number"), "0");
    EXPECT_EQ(game.peer->next<SC_FLOWER_ACCEPT>().value().itemNum, 3);
    // The giver gets the gift message as well, but for him it only rains flowers.
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ReceFlowerUI));

    // One tap on "add" makes the count 2, so 10 - 2 = 8 remain after the three quick taps.
    game.hand.run("tap flower1/name; tap selectinfo/add; wait 1; rush selectinfo/send 3; wait 0.2");
    EXPECT_EQ(game.text("flower1/number"), "8");  // as many as the player has chosen, in spite of repeated taps
    game.hand.run("wait 1; rush selectinfo/send 2; wait 1");
    EXPECT_EQ(game.text("flower1/number"), "7") << "a double tap gives one flower";
    // There are eight rounds for seven flowers, so the stock runs out while the taps go on.
    for (int tap = 0; tap < 8; ++tap) game.hand.run("rush selectinfo/send; wait 0.5");
    EXPECT_EQ(game.text("flower1/number"), "0");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ShopQuickBuyUI)) << "the button has changed under his finger";

    // None of this flower is owned, so send() goes to the shop instead of asking the server.
    game.hand.tap("flower3/name");
    game.hand.tap("selectinfo/send");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ShopQuickBuyUI));
}

TEST(Flowers, NewFriendsAppearInTheOpenWindow) {
    ChatGame game;
    server::giveItem(game.player, Flower1ID, 4, BagSource::OTHER);
    game.run(0.2);
    PresentFlowerInterface::openPresentFlowerUI(FlowerChoice{.itemTId = Flower1ID});
    // The screen opened without a friend to select. The handler of FriendAdd selects the new one,
    // so the gift can be sent without a tap on the list.
    server::makeFriends(game.player, game.other);
    game.run(0.2);
    game.hand.tap("selectinfo/send");
    game.run(0.2);
    EXPECT_GT(server::intimacyOf(game.player, game.other), 0);
}

TEST(Flowers, TheListScrollsToTheFriendForWhomItOpens) {
    ChatGame game;
    constexpr int count = 30;
    SC_FRIEND_LIST friends;
    // The friends differ only in their ids, which aren't part of the sorting. The stable sort
    // keeps their order, and friend 30 ends up in item30.
    for (int id = 1; id <= count; ++id) friends.list.push_back({.roleId = PlayerId(id)});
    game.receive(friends);
    PresentFlowerInterface::openPresentFlowerUI(PlayerId(count));
    game.run(1.5);
    EXPECT_NEAR(game.hand.place("playerlist/inner/item30").y, game.hand.place("playerlist").y, 250);
}

TEST(Flowers, StrangersAndInvalidCountsAreRefused) {
    ChatGame game;
    server::giveItem(game.player, Flower1ID, 4, BagSource::OTHER);
    game.player.ask(CS_FLOWER_WOO{.flower = 1, .count = 1, .receiverName = "故人"});
    server::makeFriends(game.player, game.other);
    // -1 and 0 are out of range. 5 is a valid count, but more than the 4 owned, so takeItem()
    // refuses it.
    for (int count : {-1, 0, 5}) game.player.ask(CS_FLOWER_WOO{.flower = 1, .count = count, .receiverName = "故人"});
    EXPECT_EQ(server::countItem(game.player, Flower1ID), 4);
    EXPECT_EQ(server::intimacyOf(game.player, game.other), 0);
}

TEST(Flowers, SendingToAStrangerSaysWhyNot) {
    ChatGame game;
    const PlayerMenuData her{.playerId = game.other.id};
    runPlayerAction(PlayerMenu::PresentFlower, her);
    EXPECT_FALSE(game.isOpen("PresentFlowerUI"));
    EXPECT_THAT(game.said(), Contains("鲜花只能赠给好友"));
    server::makeFriends(game.player, game.other);
    // The client has to hear of the new friendship before its own check can pass.
    game.run(0.1);
    runPlayerAction(PlayerMenu::PresentFlower, her);
    EXPECT_TRUE(game.isOpen("PresentFlowerUI"));
}

TEST(Flowers, OfflineFriendsGetAMail) {
    ChatGame game;
    server::makeFriends(game.player, game.other);
    server::giveItem(game.player, Flower2ID, 2, BagSource::OTHER);
    game.otherLeaves();
    game.player.ask(CS_FLOWER_WOO{.flower = numberOf(Flower2ID), .count = 2, .receiverName = "故人"});
    game.otherEnters();
    // The text is made from the count and the flower's name in the item table.
    EXPECT_THAT(game.peer->ask<SC_MAIL_LIST>(CS_MAIL_LIST{}).value().list.back().content, HasSubstr("2 朵并蒂莲"));
}

TEST(Flowers, AGiftToAnIdlePlayerIsShownAgainWhenHeIsBack) {
    ChatGame game;
    server::makeFriends(game.player, game.other);
    server::giveItem(game.other, Flower1ID, 4, BagSource::OTHER);
    // The first gift finds an active player: its window closes after 15 seconds, before the look
    // at 20, and he stays idle for 70 in all. The second comes when he has already been idle for a
    // minute.
    for (auto [idleBefore, idleAfter] : {std::pair(0, 50), {60, 0}}) {
        game.run(idleBefore);
        game.other.ask(CS_FLOWER_WOO{.flower = 1, .count = 2, .receiverName = game.player.data.playerName});
        game.run(20);
        EXPECT_FALSE(game.isOpen("ReceFlowerUI"));
        game.run(idleAfter);
        game.hand.tap("640,200");
        ASSERT_TRUE(game.until([&] { return game.isOpen("ReceFlowerUI"); })) << idleBefore;
        // Once the player has closed the window himself, the gift counts as seen and doesn't come
        // back.
        game.hand.tap("ReceFlowerUI/info/close");
        game.run(2);
        EXPECT_FALSE(game.isOpen("ReceFlowerUI"));
    }
    game.openChat(ChannelType::SYSTEM);
    EXPECT_THAT(game.chatText(game.lastRow("system") + "/listviewsystemconent"), HasSubstr("送给你"));
}

TEST(Flowers, AnUnseenGiftWaitsForItsReceiversNextLogin) {
    ChatGame game;
    server::makeFriends(game.player, game.other);
    server::giveItem(game.other, Flower1ID, 4, BagSource::OTHER);
    game.run(60);
    game.other.ask(CS_FLOWER_WOO{.flower = 1, .count = 2, .receiverName = game.player.data.playerName});
    game.run(20);
    game.returnToTitle();
    // This tap shows that somebody is there again, but the gift still has to wait for the login.
    game.hand.tap("640,10");
    game.run(1);
    game.logIn();
    EXPECT_TRUE(game.until([&] { return game.isOpen("ReceFlowerUI"); }));
}

TEST(Flowers, ThePopUpNamesAllGivers) {
    TestClient game;
    // While this screen is open, the gifts gather. They appear in one window after it has closed.
    uiManager().openUI(Screen::PresentFlowerUI, FlowerChoice{});
    // Giver 5 comes twice but is named once. The last giver, 7, gets the main line, and 5 and 6
    // follow as the others.
    for (int giver : {5, 6, 5, 7})
        game.receive(SC_FLOWER_ACCEPT{
            .SendplayerId = PlayerId(giver), .playerName = lang(12372, giver), .itemId = Flower1ID, .itemNum = 1});
    uiManager().closeUI(Screen::PresentFlowerUI);
    game.run(4);
    EXPECT_EQ(game.text("info/textName"), "7级");
    EXPECT_EQ(game.text("info/others"), "5级、6级也送来了鲜花");
    // A gift that arrives while the window is open joins it, and the earlier givers stay in the
    // text.
    game.receive(
        SC_FLOWER_ACCEPT{.SendplayerId = PlayerId(7), .playerName = lang(12372, 7), .itemId = Flower2ID, .itemNum = 2});
    EXPECT_TRUE(game.text("info/others").ends_with("红玫瑰</font>，5级、6级也送来了鲜花"));
    // Closing the window ends the collection, so the next gift names no other givers.
    game.hand.tap("info/close");
    game.run(1);
    game.receive(
        SC_FLOWER_ACCEPT{.SendplayerId = PlayerId(8), .playerName = "过客", .itemId = Flower1ID, .itemNum = 1});
    game.run(4);
    EXPECT_EQ(game.text("info/others"), "");
}

TEST(Flowers, ThePopUpShowsTheLastGiverAsPlainTextAndCloses) {
    TestClient game;
    game.receive(
        SC_FLOWER_ACCEPT{.SendplayerId = PlayerId(5), .playerName = "过客", .itemId = Flower1ID, .itemNum = 1});
    game.run(10);
    game.receive(
        SC_FLOWER_ACCEPT{.SendplayerId = PlayerId(6), .playerName = "<br/>", .itemId = Flower1ID, .itemNum = 1});
    // The second gift starts the 15 seconds anew: the window is still open 24.5 seconds after the
    // first gift, and closed 15.5 seconds after the second.
    game.run(14.5);
    // A name may contain markup. It has to appear as it was typed, not as a line break.
    EXPECT_EQ(dynamic_cast<RichText&>(game.hand.find("info/textName")).getString(), escapeMarkup("<br/>"));
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ReceFlowerUI));
}
