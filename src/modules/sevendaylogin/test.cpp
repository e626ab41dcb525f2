/*
 * Plays the login days from the player's side against a test server. The tests open the screen or
 * send claims, let time pass, then check the cards, the bag and the messages. cards() sums up the
 * ring by the last digits of the day flags: "712" means that day 1 is in the middle, between 7 and
 * 2.
 */
#include "core/scene/MainScene.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/sevendaylogin/SevendayLoginInfo.h"
#include "modules/sevendaylogin/SevendayLoginInterface.h"

#include <fmt/format.h>

namespace {

struct SevenDays : testing::Test {
    TestHud game;
    Hand& hand = game.hand;
    SevendayLoginInfo& info = kept<SevendayLoginInfo>();

    // 86400 seconds are one day. The half second after it gives the new list time to arrive.
    void nextDay() {
        game.server.command("skip 86400");
        game.run(0.5);
    }
    // The three visible cards, from the left.
    std::string cards() {
        // The map sorts the cards by their x position, so the digits read from left to right
        // whichever control shows which day.
        std::map<float, std::string> byPlace;
        for (const char* name : {"bigitem", "smallitemleft", "smallitemright", "smallitemanother"}) {
            auto& card = dynamic_cast<Control&>(hand.find(std::string("middle/") + name));
            if (card.isVisible()) byPlace[card.getPositionX()] = card.getChild<Image>("dayflag")->spriteFrameName();
        }
        std::string days;
        for (const auto& [x, flag] : byPlace) days += flag.back();
        return days;
    }
};

}

TEST_F(SevenDays, EachDayHasAnAwardAndTheLastOneEndsIt) {
    SevendayLoginInterface::onOpenPanelHandler();
    hand.wait(0.5);
    EXPECT_EQ(cards(), "712");
    std::int64_t stones = server::countItem(game.player, 7170001);
    hand.run("tap bottom/get; wait 0.2");
    EXPECT_EQ(server::countItem(game.player, 7170001), stones + 20);
    EXPECT_EQ(mainScene().uiEffectLayer().getChildrenCount(), 4);
    EXPECT_EQ(cards(), "123");  // the screen has moved to the next day
    EXPECT_FALSE(info.checkHasAwardCanGet());
    // Day 2 is chosen now, but only day 1 was reached, so the refusal names 2 - 1 = 1 day.
    hand.run("wait 1; tap bottom/get");
    EXPECT_THAT(game.said(), testing::Contains(lang(50152001, 1)));
    for (int day = 2; day <= 7; ++day) {
        nextDay();
        EXPECT_TRUE(info.checkHasAwardCanGet()) << day;
        EXPECT_EQ(info.firstCanGetIndex(), day);
        // The same day is claimed twice before time runs on. The first claim takes the award, the
        // second finds the day already in the record.
        network().sendMsg(CS_7DAYS_GETAWARD{day});
        network().sendEach(CS_7DAYS_GETAWARD{day});
        game.run(0.3);
        EXPECT_THAT(game.said(), testing::Contains(lang(texts::cannotClaimYet))) << "the second claim is refused";
    }
    EXPECT_FALSE(info.isCanOpen());
    // Taking the last award doesn't close a screen that is open; it only keeps it from being
    // opened again. That is why it is closed by hand before the next try.
    EXPECT_TRUE(uiManager().isUIOpened(Screen::SevendayLoginUI));
    uiManager().closeUI(Screen::SevendayLoginUI);
    SevendayLoginInterface::onOpenPanelHandler();
    EXPECT_FALSE(uiManager().isUIOpened(Screen::SevendayLoginUI));
}

TEST_F(SevenDays, AMergedServerPaysTheAwardsItShows) {
    std::int64_t before = server::countItem(game.player, 19010003);
    // After the merge, client and server must both switch to the other table of awards, or the
    // screen would promise what the claim doesn't pay.
    game.server.command("merge");
    game.run(0.2);
    EXPECT_EQ(info.getAwardList(1).front().itemTId, 19010003);
    network().sendMsg(CS_7DAYS_GETAWARD{1});
    game.run(0.2);
    EXPECT_EQ(server::countItem(game.player, 19010003), before + 1);
}

TEST_F(SevenDays, TheRingTurnsByArrowsNeighboursAndSwipes) {
    uiManager().openUI(Screen::SevendayLoginUI, 1);
    hand.wait(0.5);
    struct Step {
        const char *does, *shows;
    };
    // Each step starts from the ring that the one before left. The longest turn takes 0.4 seconds,
    // so a wait of 0.6 lets it finish.
    for (auto [does, shows] : {Step{"tap right; tap right; wait 0.6", "123"},  // the second tap comes too soon
                               Step{"tap left; wait 0.6", "712"}, Step{"tap middle/smallitemright; wait 0.6", "123"},
                               Step{"drag 640,300 560,300; wait 0.6", "123"},  // not far enough
                               Step{"drag 640,300 340,300; wait 0.6", "234"}}) {
        hand.run(does);
        EXPECT_EQ(cards(), shows) << does;
    }
    Vec2 neighbour = middleInWindow(hand.find("middle/smallitemright"));
    // Four pixels are less than the 20 from which a touch counts as a swipe, so this still turns
    // the ring as a tap.
    hand.drag(fmt::format("{},{}", int(neighbour.x), int(neighbour.y)),
              fmt::format("{},{}", int(neighbour.x) + 4, int(neighbour.y)), 0.5);  // a slow tap
    hand.wait(0.6);
    EXPECT_NE(cards(), "234");
}

TEST_F(SevenDays, AFastSwipeKeepsThreeCards) {
    uiManager().openUI(Screen::SevendayLoginUI, 3);
    hand.wait(0.5);
    // The ring starts as "234". A drag to the right brings back the day before, a drag to the left
    // the day after.
    for (auto [to, shows] : {std::pair{"900,300", "123"}, {"380,300", "234"}, {"380,300", "345"}}) {
        hand.drag("640,300", to, 0.2);  // so fast that its first move passes half a card
        hand.wait(0.6);
        EXPECT_EQ(cards(), shows);
    }
}
