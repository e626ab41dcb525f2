/*
 * Plays the plan and the fund through their windows and by direct messages, and checks gold,
 * items, mail and what the client says. The tests change the server's day or the player, then let
 * the game run for a moment, so that messages and redraws arrive before they look. They lean on
 * values of the config, such as the price and the award rows.
 */
#include "core/scene/MainScene.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/invest/Invest.h"
#include "modules/invest/Investment.h"
#include "protocol/VipProtocol.h"

namespace {

struct Investing : testing::Test {
    TestHud game;
    Hand& hand = game.hand;

    // Skips the 86400 seconds of one day, then runs on so that the client hears of it.
    void nextDay() {
        game.server.command("skip 86400");
        game.run(0.5);
    }
    bool shows(const std::string& path) { return hand.find("page:page/after/" + path).isShown(); }
};

}

TEST_F(Investing, ThePlanPaysByTheDayAndMoreToVips) {
    uiManager().openUI(Screen::InvestUI);
    game.player.set(UPDATE_GOLD, 1000);
    hand.run("wait 0.6; tap page:page/before/left/btnBuy; tap TipsUI/ui/yes; wait 0.3");
    // The plan costs 980, so 20 are left.
    EXPECT_EQ(game.player.data.gold, 20);
    EXPECT_TRUE(Invest::checkInvestAward());
    std::int64_t stones = server::countItem(game.player, 7170001);
    hand.run("tap page:page/after/pages/movenode/unit1/page/ordinary/get; wait 0.2");
    EXPECT_EQ(server::countItem(game.player, 7170001), stones + 30);
    EXPECT_TRUE(mainScene().getChild("_bagIcon"));  // the award flies to the bag
    EXPECT_TRUE(shows("pages/movenode/unit1/page/ordinary/got"));
    // Below the VIP level needed, the VIP award of day 1 doesn't count as ready.
    EXPECT_FALSE(Invest::checkInvestAward());
    hand.run("tap page:page/after/pages/movenode/unit1/page/vip/goto; wait 0.3");  // opens the VIP levels' gifts
    EXPECT_FALSE(uiManager().isUIOpened(Screen::InvestUI));

    game.player.set(UPDATE_VIP, 6);
    game.player.send(SC_VIP_LEVEL{.vipExp = 1, .vipLevel = 6});
    // Bought on day 1, so six more days reach day 7, the last.
    for (int day = 2; day <= 7; ++day) nextDay();
    ASSERT_TRUE(Invest::checkInvestOpen());
    for (int day = 1; day <= 7; ++day) {
        for (InvestAward kind : {InvestAward::ordinary, InvestAward::vip}) {
            game.player.ask(CS_INVEST_AWARD{day, kind});
            game.player.ask(CS_INVEST_AWARD{day, kind});  // refused
        }
    }
    game.run(0.5);
    // The tap took the ordinary award of day 1, so asking for it twice more adds nothing.
    EXPECT_EQ(server::countItem(game.player, 7170001), stones + 30);
    // On the last day, with all awards taken, isOpen turns false.
    EXPECT_FALSE(Invest::checkInvestOpen());
}

TEST_F(Investing, TheFundPaysByLevel) {
    game.player.setLevel(45);
    game.player.set(UPDATE_GOLD, 1000);
    game.run(0.6);
    uiManager().openUI(Screen::RankFundUI);
    hand.run("wait 0.3; tap page:page/before/left/btnBuy; tap TipsUI/ui/yes; wait 0.3");
    EXPECT_TRUE(shows("pages/movenode/unit3/page/ordinary/get"));  // level 45, the last one reached
    std::int64_t cores = server::countItem(game.player, 7112001);
    hand.run("tap page:page/after/pages/movenode/unit3/page/ordinary/get; wait 0.2");
    EXPECT_EQ(server::countItem(game.player, 7112001), cores + 30);
    hand.run(
        "tap page:page/after/btnRight; wait 0.2; tap page:page/after/pages/movenode/unit4/page/ordinary/get; wait 0.2");
    EXPECT_THAT(game.said(), testing::Contains(lang(13313)));
    // Rows 1 and 2 are reached and still untaken.
    EXPECT_TRUE(Invest::checkInvest2Award());
    game.player.setLevel(80);  // while the page is open
    game.run(0.6);
    // The level change redraws the pages but keeps the chosen one, so unit4 can be tapped at once.
    hand.run("tap page:page/after/pages/movenode/unit4/page/ordinary/get; wait 0.5");
    EXPECT_FALSE(shows("pages/movenode/unit4/page/ordinary/get"));
}

TEST_F(Investing, AwardsOfTheFundFromBeforeAMergerAreMailed) {
    constexpr int textMail = 50171001;
    game.player.setLevel(50);
    game.player.set(UPDATE_GOLD, 1000);
    network().sendMsg(CS_INVEST2{});
    network().sendMsg(CS_INVEST2_AWARD{11, InvestAward::ordinary});
    game.run(0.5);
    Awards owed;
    // Row 11 was taken before the merger, so the other rows reached at level 50 are owed.
    for (int row : {12, 13, 14}) {
        std::ranges::copy(awardsFor(game.player.data.sex, conf::invest_award_data().at(row).award),
                          std::back_inserter(owed));
    }
    uiManager().openUI(Screen::RankFundUI);
    game.run(0.5);
    game.server.command("merge");
    game.run(0.5);
    // The open page has noticed that its rows differ, and now begins with the merged list.
    EXPECT_EQ(game.text("page:page/after/top/tab1/number"), "50");
    game.logIn();
    EXPECT_THAT(game.mailed(textMail), testing::ElementsAre(mergeSame(owed)));
    // Level 50 is on both lists and was paid already, so nothing is ready until 55.
    EXPECT_FALSE(Invest::checkInvest2Award());
    game.player.setLevel(55);
    game.run(0.5);
    EXPECT_TRUE(Invest::checkInvest2Award());
}

TEST_F(Investing, AfterTheSaleNothingCanBeBought) {
    for (int day = 1; day <= 9; ++day) nextDay();
    EXPECT_FALSE(Invest::checkInvestOpen());
    uiManager().openUI(Screen::InvestUI);
    game.player.set(UPDATE_GOLD, 1000);
    hand.run("wait 0.6; tap page:page/before/left/btnBuy; wait 0.2");
    EXPECT_THAT(game.said(), testing::Contains(lang(82113)));
    EXPECT_EQ(dynamic_cast<Button&>(hand.find("page:page/before/left/btnBuy")).getState(), Button::UI_BUTTON_DISABLE);
    // Sent past the button, so that the server's own check of the sale is tested.
    network().sendMsg(CS_INVEST{});
    game.run(0.2);
    EXPECT_EQ(game.player.data.gold, 1000);
}

TEST(InvestSale, StartsWhenTheFunctionsOpen) {
    constexpr int openingTask = 20028;
    TestHud game(20);
    // Ten days, longer than the sale of seven. A sale counted from the first login would be over
    // by now.
    game.server.command("skip 864000");
    server::openFunctionsOfTask(game.player, openingTask);
    game.run(0.5);
    EXPECT_TRUE(Invest::checkInvestOpen());
    EXPECT_TRUE(investment(InvestType::fund).isOnSale());
}

TEST_F(Investing, AChangeOfAccountIsNotReportedAsAPurchase) {
    game.server.command("recharge 980");
    network().sendMsg(CS_INVEST2{});
    game.run(0.5);
    game.logIn();
    investment(InvestType::fund).state = INVEST_STATE_1;  // the state that another account left behind
    // At this login the state goes from 1 to 2, which looks like a purchase made during a
    // reconnect.
    game.logIn();
    EXPECT_THAT(game.said(), testing::Not(testing::Contains(lang(71305))));
    EXPECT_EQ(investment(InvestType::fund).state, INVEST_STATE_2);
}
