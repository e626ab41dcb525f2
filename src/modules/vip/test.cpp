/*
 * Follows the VIP gifts through server, client state and window. Tests with a simulated game pay
 * through the "recharge" command, claim by tapping or by sending the message directly, and skip a
 * week to see the weekly gifts renewed or mailed. Tests with a bare client inject a state with
 * SC_VIP_INFO and check what the client concludes from it. Waits between the steps give messages
 * and window animations time to finish.
 */
#include "config/DupRow.h"
#include "config/TreasureRow.h"
#include "config/VipRow.h"
#include "core/ui/Button.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/BuffBook.h"
#include "modules/master/Master.h"
#include "modules/vip/Vip.h"
#include "modules/vip/VipServer.h"
#include "protocol/BagProtocol.h"
#include "protocol/LuoMoProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

static std::string pageOf(int level) {
    return "VipUI/content/movenode/unit" + std::to_string(level) + "/panContainer/";
}

// The level whose tab is selected and whose page is shown.
static int chosenLevel() {
    // Tab and page must agree: if the selected tab belongs to another page than the visible one,
    // the result is 0 and the comparison fails.
    Panel& window = *uiManager().getOpenedUI(Screen::VipUI);
    for (int level = 1; level <= 10; ++level) {
        std::string number = std::to_string(level);
        bool isPageShown = window.find("content/movenode/unit" + number + "/panContainer")->isVisible();
        if (isPageShown && window.find<RadioButton>("tabCon/tab" + number)->getSelected()) return level;
    }
    return 0;
}

TEST(Vip, EachLevelHasAOneTimeGiftAndAWeeklyOne) {
    TestGame game;
    // Taken before the payment, because the server adds attributes for each VIP level.
    std::int64_t power = master().attributes().fight;
    game.server.command("recharge 300");
    game.run(0.3);
    ASSERT_EQ(vipInfo().getVipLv(), 2);
    EXPECT_GT(master().attributes().fight, power);
    const VipRow& row = conf::vip_data().at(2);
    EXPECT_TRUE(master().buffs().getBuffInfoByBuffId(*row.buff_id));
    // The buff of level 1 must not remain beside that of level 2.
    EXPECT_FALSE(master().buffs().getBuffInfoByBuffId(*conf::vip_data().at(1).buff_id));

    Vip::openVipUI();
    game.hand.wait(1);
    EXPECT_EQ(game.text("VipUI/progressBar/vipTxt"), "3");
    EXPECT_EQ(chosenLevel(), 2);
    game.hand.tap(pageOf(2) + "normalGift/btnGet");
    game.hand.wait(0.7);
    EXPECT_TRUE(vipInfo().checkOnceAwardGet(2));
    EXPECT_TRUE(uiManager().isUIOpened("ShowAwardUI"));
    EXPECT_EQ(Bag::getCntByItemTId(row.best.front()), 1);
    uiManager().closeUI("ShowAwardUI");
    game.hand.wait(0.7);

    game.hand.tap(pageOf(2) + "weekGift/btnGet");  // also gives the gift of level 1
    game.hand.wait(0.7);
    EXPECT_EQ(vipInfo().getWeekAwardLv(), 2);
    EXPECT_EQ(Bag::getCntByItemTId(row.week_item), 1);
    EXPECT_EQ(Bag::getCntByItemTId(conf::vip_data().at(1).week_item), 1);
    EXPECT_EQ(chosenLevel(), 1);  // level 1 still has a gift to take
    game.server.command("recharge 1");
    game.run(0.2);
    EXPECT_EQ(vipInfo().getVipLv(), 2);
    EXPECT_EQ(chosenLevel(), 2);  // after a payment the window shows the player's own level

    // Sent past the window, to test the server's own checks: the gift of level 2 is already taken,
    // level 3 isn't reached, and the weekly mark of 2 already covers level 1. The counts below
    // must not grow.
    network().sendMsg(CS_VIP_ONCE_AWARD{2});
    network().sendMsg(CS_VIP_ONCE_AWARD{3});
    network().sendMsg(CS_VIP_WEEK_AWARD{1});
    game.run(0.2);
    EXPECT_EQ(Bag::getCntByItemTId(row.best.front()), 1);
    EXPECT_FALSE(vipInfo().checkOnceAwardGet(3));
    EXPECT_EQ(Bag::getCntByItemTId(conf::vip_data().at(1).week_item), 1);

    // A week later the weekly mark starts again at 0, while the one-time gifts stay taken.
    game.server.skip(7 * 24 * 3600);
    game.run(0.2);
    EXPECT_EQ(vipInfo().getWeekAwardLv(), 0);
    EXPECT_TRUE(vipInfo().checkOnceAwardGet(2));
}

TEST(Vip, APageChosenBeforeAClaimIsAnsweredStaysOpen) {
    TestGame game;
    game.server.command("recharge 300");
    game.run(0.3);
    Vip::openVipUI();
    game.hand.wait(1);
    // Delays the answer, so that the tap on tab 3 comes between the claim and its result.
    game.server.switches.slow = 1;
    game.hand.tap(pageOf(2) + "weekGift/btnGet");
    game.hand.wait(0.3);
    game.hand.tap("VipUI/tabCon/tab3");
    game.hand.wait(3);
    EXPECT_EQ(vipInfo().getWeekAwardLv(), 2);
    // Without the player's own choice the window would move to a level with something left to
    // take, as in the test above; the answer must not pull it away from page 3.
    EXPECT_EQ(chosenLevel(), 3);
}

TEST(Vip, UnclaimedWeeklyGiftsAreMailed) {
    constexpr int textMail = 50161012;
    TestGame game;
    game.server.command("recharge 300");
    // Claims the weekly gift of level 1 though level 2 is reached, so level 2's is the one left
    // for the mail.
    network().sendMsg(CS_VIP_WEEK_AWARD{1});
    game.run(0.3);
    game.server.skip(7 * 24 * 3600);
    game.run(0.3);
    EXPECT_THAT(game.mailed(textMail), testing::ElementsAre(Awards{{.itemTId = conf::vip_data().at(2).week_item}}));
}

// A payment may arrive before the player's first login of the new week.
TEST(Vip, LastWeeksGiftsFollowLastWeeksLevel) {
    constexpr int textMail = 50161012;
    TestHud game;
    game.logIn();
    game.server.command("recharge 60");
    game.run(0.3);
    // The player is out of the game when the new week begins, so no login has brought the record
    // up to date yet.
    game.returnToTitle();
    game.run(1);
    game.server.skip(7 * 24 * 3600);
    // Raises the level far above 1 in the new week. The old week has to be settled before that:
    // with the new level, the mail would also hold gifts of levels not reached last week.
    server::gainVipExp(game.player, 1000000);
    game.logIn();
    game.run(0.3);
    EXPECT_THAT(game.mailed(textMail), testing::ElementsAre(Awards{{.itemTId = conf::vip_data().at(1).week_item}}));
}

TEST(Vip, ALinkToALevelOpensItsPage) {
    TestGame game;
    // 107 is the number under which the VIP screen is registered as a gain way; 3 is passed on as
    // the level.
    gainWays().go(107, 3);
    game.hand.wait(1);
    EXPECT_EQ(chosenLevel(), 3);
}

TEST(Vip, TheScreenOpensOnALevelWithSomethingToTake) {
    TestClient game;
    struct {
        int level;
        std::int64_t once;
        int week, opens;
    } cases[] = {{0, 0, 0, 1}, {5, 31, 3, 5}, {5, 31, 5, 5}, {5, 29, 5, 2}};
    // Without a level, page 1 opens. 31 is binary 11111: all five one-time gifts are taken, so the
    // player's own level 5 opens, whether its weekly gift is open (mark 3) or not (mark 5). 29 is
    // 11101: level 2 still has its one-time gift, and its page opens instead.
    for (const auto& c : cases) {
        game.receive(SC_VIP_INFO{.vipExp = 9999, .vipLevel = c.level, .onceStatus = c.once, .weekAwardLv = c.week});
        Vip::openVipUI();
        game.hand.wait(0.5);
        EXPECT_EQ(chosenLevel(), c.opens) << c.level << " " << c.once << " " << c.week;
        uiManager().closeUI(Screen::VipUI);
        game.hand.wait(0.5);
    }
    // A level asked for goes before that choice, even one the player hasn't reached. Trying to
    // claim there brings a message naming level 7.
    Vip::openVipUI(7);
    game.hand.wait(0.5);
    EXPECT_EQ(chosenLevel(), 7);
    game.hand.tap(pageOf(7) + "normalGift/btnGet");
    EXPECT_THAT(game.said(), testing::Contains(lang(100550, 7)));
}

TEST(Vip, OnlyReachedLevelsHaveAwards) {
    TestClient game;
    struct {
        int level;
        std::int64_t once;
        int week;
        bool waits;
    } cases[] = {{0, 0, 0, false}, {5, 31, 5, false}, {5, 31, 4, true}, {5, 15, 5, true}, {5, 63, 5, false}};
    // The first case has every gift untaken but no level reached. A mark of 4 leaves the weekly
    // gift of level 5, and 15, binary 01111, leaves its one-time gift. 63 also sets the bit of
    // level 6, which changes nothing for a player at level 5.
    for (const auto& c : cases) {
        game.receive(SC_VIP_INFO{.vipExp = 9999, .vipLevel = c.level, .onceStatus = c.once, .weekAwardLv = c.week});
        EXPECT_EQ(vipInfo().checkHasReward(), c.waits) << c.level << " " << c.once << " " << c.week;
    }
}

TEST(Vip, EachPurchaseThatALevelAllowsHasAPrice) {
    TestClient game;
    for (const VipRow& row : conf::vip_data().rows()) {
        // The number of purchases is itself the key of the price table, so raising it in the VIP
        // table calls for a price row with that number.
        EXPECT_TRUE(conf::treasure_num().find(row.treasure)) << row.id;
        EXPECT_TRUE(conf::jinjie_num_config().find(row.jinjie_num)) << row.id;
    }
}

// A costume gives a little more, as the number of costumes counts too.
TEST(Vip, TreasuresGiveThePowerThatTheirPagesShow) {
    TestGame game;
    game.server.command("recharge 200000");
    for (const VipRow& row : conf::vip_data().rows()) {
        Vip::openVipUI(row.id);
        game.hand.wait(0.5);
        // Pages that show no power figure promise nothing to compare with.
        if (!game.hand.find(pageOf(row.id) + "vipBestPrivilege/fight").isVisible()) continue;
        std::int64_t before = game.player.data.fight;
        // With two treasures listed the second is for women; a single one serves everybody.
        int treasure = row.best[row.best.size() > 1 && game.player.data.sex == SEX_WOMAN ? 1 : 0];
        constexpr int innerArt = 1528001, itsNumber = 6;
        // This treasure is learned by a message of its own; the others are put into the bag and
        // used from there.
        if (treasure == innerArt) {
            network().sendMsg(CS_NEIGONG_LINGWU{itsNumber});
        } else {
            server::giveItem(game.player, treasure, 1, BagSource::OTHER);
            network().sendMsg(CS_USE_BY_TID{treasure, 1, 0});
        }
        game.run(0.5);
        std::int64_t promised = std::atoll(game.text(pageOf(row.id) + "vipBestPrivilege/fight/fightNum").c_str());
        EXPECT_GE(game.player.data.fight, before + promised) << row.id;
        uiManager().closeSilently(Screen::VipUI);
    }
}
