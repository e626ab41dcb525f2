/*
 * Tests the activities from both ends. The first group feeds packets straight to the client and
 * checks the records, the list and the red dots made from them. The rest plays against a server:
 * it taps through the hall and the festival pages, sends some requests directly to get past the
 * client's own checks, and skips hours or days to reach new periods. Item counts, gold, mails and
 * messages show whether an award was given once, refused or mailed.
 */
#include "config/DupRow.h"
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/chat/mail/MailInfo.h"
#include "modules/dup/DupServer.h"
#include "modules/dup/ui/DupUI.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/Needed.h"
#include "modules/operateActivity/ActivityHall.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/operateActivity/OperateActivityInfo.h"
#include "protocol/ShopProtocol.h"
#include "server/Deeds.h"

#include <gmock/gmock.h>

// ---- what the server describes

namespace {

struct OperateActivities : testing::Test {
    TestClient game;

    void configure(int id, ACTIVITY_TYPE kind, const std::string& uiDesc,
                   ACTIVITY_STATUS status = ACTIVITY_STATUS_OPEN) {
        // The times 100 and 200 play no part, since the list doesn't look at them.
        game.receive(SC_ADMIN_ACTIVITY_CNF{{{id, kind, status, "活动", 100, 200, uiDesc}}});
    }
    void close(int id) { game.receive(SC_ADMIN_ACTIVITY_STATUS_UPDATE{id, ACTIVITY_STATUS_CLOSE}); }
    std::vector<int> listed() {
        std::vector<int> ids;
        for (const OperateActivityRecord* record : operateActivityInfo().getActivityList())
            ids.push_back(record->cnf.id);
        return ids;
    }
};

}

// Activity 1 gets its configuration first and activity 2 its data first; both orders must end in
// the list.
TEST_F(OperateActivities, AreListedOnceConfigurationAndDataHaveArrived) {
    configure(1, ACTIVITY_TYPE::ACC_CONSUME, R"({"ui_template": 2})");
    EXPECT_EQ(listed(), std::vector<int>());
    game.receive(SC_ADMIN_ACTIVITY_2{1, 50, {{3, REWARD_STATE_GET, 40}}});
    game.receive(SC_ADMIN_ACTIVITY_5{2});
    EXPECT_EQ(listed(), list(1));
    // The tier of 40 is sent as ready, which is all that the red dot looks at.
    EXPECT_TRUE(operateActivityInfo().checkRedTemplate2(1));
    configure(2, ACTIVITY_TYPE::SPECIAL_DROP, "{}", ACTIVITY_STATUS_END);
    // a new configuration keeps the activity's data
    configure(1, ACTIVITY_TYPE::ACC_CONSUME, R"({"ui_template": "7"})");
    EXPECT_EQ(listed(), list(1, 2));
    EXPECT_EQ(operateActivityInfo().getActivityData(1)->parm, 50);
    EXPECT_EQ(operateActivityInfo().getActivityData(1)->uiDesc.ui_template, "7");

    close(1);
    configure(1, ACTIVITY_TYPE::ACC_CONSUME, "{}");
    // Closing dropped the data of activity 1, so the configuration alone doesn't bring it back.
    EXPECT_EQ(listed(), list(2));
    game.receive(SC_ADMIN_ACTIVITY_2{1});
    EXPECT_EQ(listed(), list(1, 2));
    for (auto kind :
         {ACTIVITY_TYPE::SPECIAL_CONVERT, ACTIVITY_TYPE::SPECIAL_LOGIN_AWARD, ACTIVITY_TYPE::ACC_RECHARGE}) {
        // Activity 1 has its data by now, so its kind is the one reason for its absence.
        configure(1, kind, "{}");  // the hall doesn't list these kinds
        EXPECT_EQ(listed(), list(2));
    }
}

TEST_F(OperateActivities, ADamagedDescriptionAffectsOnlyItsPage) {
    // The cases are no text, broken JSON, JSON that isn't an object, and fields of the wrong type.
    // The activity must still be listed, with an empty template.
    for (const char* desc : {"", "{", "[1]", "7", R"({"ui_template": {"a": 1}, "view_desc": null})"}) {
        configure(1, ACTIVITY_TYPE::ACC_CONSUME, desc);
        game.receive(SC_ADMIN_ACTIVITY_2{1});
        EXPECT_EQ(operateActivityInfo().getActivityData(1)->uiDesc.ui_template, "") << desc;
        EXPECT_EQ(activityHall().activities().size(), 1u) << desc;
    }
}

// The week here has two days and the bonus in place 3, so the bonus is due at two signed days. In
// the third case today's award is taken and the dot comes from the bonus; in the fourth the bonus
// is taken too and the dot is gone.
TEST_F(OperateActivities, TheSignInGivesTodaysAwardAndTheLastOneForAllDays) {
    struct {
        int signedDays, today;
        SignInState todays, bonus;
        bool isRed;
    } cases[] = {{0, 1, SIGN_IN_ACTIVITY_REWARD_GET, SIGN_IN_ACTIVITY_REWARD_GET, true},
                 {1, 1, SIGN_IN_ACTIVITY_REWARD_GOT, SIGN_IN_ACTIVITY_REWARD_GET, false},
                 {2, 2, SIGN_IN_ACTIVITY_REWARD_GOT, SIGN_IN_ACTIVITY_REWARD_GET, true},
                 {2, 2, SIGN_IN_ACTIVITY_REWARD_GOT, SIGN_IN_ACTIVITY_REWARD_GOT, false},
                 {0, 3, SIGN_IN_ACTIVITY_REWARD_GET, SIGN_IN_ACTIVITY_REWARD_GET, false},  // after the last day
                 {0, -5, SIGN_IN_ACTIVITY_REWARD_GET, SIGN_IN_ACTIVITY_REWARD_GET, false}};
    for (const auto& c : cases) {
        // The bonus is sent first on purpose. The red dot reads places by position and the bonus
        // from the end, so these cases fail unless the client sorts the days by index.
        std::vector<SignInDay> days{{3, c.bonus}, {1, SIGN_IN_ACTIVITY_REWARD_GET}, {2, SIGN_IN_ACTIVITY_REWARD_GET}};
        for (SignInDay& day : days) {
            // If today is 3, the bonus keeps its own state.
            if (day.index == c.today && day.index != 3) day.state = c.todays;
        }
        game.receive(
            SC_SIGN_IN_ACTIVITY_CFG{.activityId = 5, .list = days, .sign_in_day = c.signedDays, .today_id = c.today});
        EXPECT_EQ(operateActivityInfo().checkRedTemplate4(5), c.isRed) << c.signedDays << " " << c.today;
    }
    EXPECT_EQ(festivals().activityId("LOGINGAME"), 5);
    // The data is still there, but a closed status is enough to end the festival's page.
    configure(5, ACTIVITY_TYPE::SPECIAL_LOGIN_AWARD, "{}", ACTIVITY_STATUS_CLOSE);
    EXPECT_EQ(festivals().activityId("LOGINGAME"), 0);
}

// ---- against the stand-in

static const std::string firstRow = "/inner/item1/";

TEST(OperateActivityHall, SpentGoldEarnsAwardsAndUnclaimedOnesAreMailed) {
    TestHud game;
    game.player.set(UPDATE_GOLD, 3000);
    const std::string page = "OperateActivityHallUI/page:2910102/";
    // 70 pieces cost 350 gold, which passes the tier of 300 as well as the first one.
    network().sendMsg(CS_SHOP_BUY{.id = 1001, .count = 70});
    game.run(0.3);
    EXPECT_TRUE(operateActivityInfo().checkRedTemplate2(2910102));
    game.press("topright/activity/classify");  // the row of buttons is full, so the hall's button is in this list
    game.hand.run("wait 0.5; tap RightupClassifyActivityUI/content/operateactivity; wait 0.5");
    EXPECT_EQ(game.text(page + "top/accpay/moneytxt"), "350");
    std::int64_t stones = server::countItem(game.player, 7170001);
    game.hand.run("tap " + page + "content" + firstRow + "getAward; wait 0.3");
    // The same award again, past the page. The count below rises by 20 and not by 40, so the
    // second request gave nothing.
    network().sendMsg(CS_GET_AWARD{2910102, 1});
    network().sendMsg(CS_GET_AWARD{2910102, 3});  // refused: the player has spent too little
    game.run(0.3);
    EXPECT_EQ(server::countItem(game.player, 7170001), stones + 20);
    // the next award has moved up
    EXPECT_EQ(game.text(page + "content" + firstRow + "txtTitle"), lang(71668, 300, 350, 300));

    int mails = kept<MailInfo>().noReadMailNum();
    // The tier of 300 was reached and not claimed, so the new week mails it, and the gold counted
    // starts at 0 again.
    game.server.skip(7 * 24 * 3600);
    game.run(0.5);
    EXPECT_GT(kept<MailInfo>().noReadMailNum(), mails);
    EXPECT_EQ(game.text(page + "top/accpay/moneytxt"), "0");
}

TEST(OperateActivityHall, ADoubledDungeonIsOpenedByATapAndPaysTwice) {
    TestGame game;
    game.player.setLevel(60);
    game.server.skip(2 * 3600 + 60);  // double rewards begin at noon
    game.run(0.2);
    auto stories = conf::duplicate().rows();
    const DupRow& story = *std::ranges::find(stories, DupType::STORY, &DupRow::type);
    // Taken while the rewards are double; the last line of the test compares it with the plain
    // award of the next day.
    std::int64_t paid = server::awardsWithBonus(game.server, story, story.pass_award).front().cnt;
    EXPECT_TRUE(OperateActivity::bHadDoubleInfo(AreaDefine::DUP_STORY));
    EXPECT_FALSE(OperateActivity::bHadDoubleInfo(AreaDefine::DUP_STEP));
    const std::string list = "OperateActivityHallUI/page:2910104/listViewItems/inner/item1/";
    game.hand.open("OperateActivityHallUI 2910104");
    // A tap on an area that isn't doubled yet explains itself and leaves the hall open, as the
    // next tap needs it.
    game.hand.run("wait 0.5; tap " + list + "cell2; wait 0.2");  // in this area double rewards begin tonight
    EXPECT_TRUE(game.hand.find(list + "cell2/rtTips").isShown());
    EXPECT_FALSE(game.said().empty());
    game.hand.run("wait 4; tap " + list + "cell1; wait 1");
    // The jump closes the hall before it opens the dungeon's window.
    EXPECT_FALSE(uiManager().isUIOpened(Screen::OperateActivityHallUI));
    auto* window = uiManager().opened<DupUI>();
    ASSERT_TRUE(window && window->chosenTab());
    EXPECT_TRUE(window->chosenTab()->showDoubleSign());

    // A whole day keeps the hour the same, so the change of area comes from the day in the
    // schedule.
    game.server.skip(24 * 3600);  // today another area has double rewards
    game.run(0.5);
    EXPECT_FALSE(OperateActivity::bHadDoubleInfo(AreaDefine::DUP_STORY));
    EXPECT_TRUE(OperateActivity::bHadDoubleInfo(AreaDefine::DUP_STEP));
    EXPECT_EQ(2 * server::awardsWithBonus(game.server, story, story.pass_award).front().cnt, paid);
}

TEST(OperateActivityHall, BargainsOfTheEighthDaySellOutAndReturn) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 1000);
    // No goods have been sent before the eighth day, and an empty list gives no dot.
    EXPECT_FALSE(operateActivityInfo().checkRedTemplate7());
    game.server.skip(7 * 24 * 3600);
    game.run(0.5);
    EXPECT_TRUE(operateActivityInfo().checkRedTemplate7());
    game.hand.open("OperateActivityHallUI rushGoods");
    game.hand.wait(1);
    const std::string list = "OperateActivityHallUI/page:rushGoods/listViewItem/inner/";
    // The good has a limit of three. It stays in the first cell until the third purchase and then
    // moves to the end.
    for (int bought = 0; bought < 3; ++bought) {
        game.hand.run("tap " + list + "item1/cell1/btnBuy; wait 0.5; tap ItemAwardUI/root/foot/btn1; wait 1.5");
    }
    // Three purchases of 20 items for 50 gold: 60 items, and 1000 - 150 = 850 gold.
    EXPECT_EQ(server::countItem(game.player, 7170001), 60);
    EXPECT_EQ(game.player.data.gold, 850);
    // The first cell now holds another good, so its window opens although good 1 is sold out.
    game.hand.run("tap " + list + "item1/cell1/btnBuy; wait 0.5");
    ASSERT_TRUE(uiManager().isUIOpened(Screen::ItemAwardUI));
    game.player.set(UPDATE_GOLD, 1);  // as if an earlier purchase was charged only now
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ItemAwardUI));
    EXPECT_THAT(game.said(), testing::Contains(lang(18096)));
    EXPECT_TRUE(operateActivityInfo().rushGoods.isSoldOut(operateActivityInfo().rushGoods.list.front()));
    EXPECT_EQ(operateActivityInfo().rushGoods.inOrder().back().id, 1);
    // Good 1 is asked for past the page. The limit is tested before the payment, so the answer is
    // the list and no items.
    network().sendMsg(CS_RUSH_GOODS{1});
    game.run(0.3);
    EXPECT_EQ(server::countItem(game.player, 7170001), 60);
    uiManager().closeUI(Screen::OperateActivityHallUI);
    EXPECT_FALSE(operateActivityInfo().checkRedTemplate7());  // the player has seen the bargains

    game.server.skip(24 * 3600);
    game.run(0.5);
    // The counts of the day before are gone, so the first good is on sale again.
    EXPECT_FALSE(operateActivityInfo().rushGoods.isSoldOut(operateActivityInfo().rushGoods.list.front()));
}

TEST(FestivalSignIn, SevenDaysEarnTheAwardForAll) {
    TestGame game;
    const std::string page = "FestivalUI/page:LOGINGAME/cells/";
    // The last entry is the award for all days, so it isn't counted as a day.
    int days = int(operateActivityInfo().getActivityData(2910107)->activity_data.size()) - 1;
    for (int day = 1; day <= days; ++day) {
        FestivalActivity::openFestivalUI("LOGINGAME");
        // refused: the award for all days isn't ready yet
        game.hand.run("wait 0.5; tap " + page + "cell2/btnGetReward; wait 0.2");
        // The refused tap must leave today's award untaken, so the dot is still there.
        EXPECT_TRUE(operateActivityInfo().checkRedTemplate4(2910107)) << day;
        game.hand.run("tap " + page + "cell1/btnGetReward; wait 0.5");
        EXPECT_EQ(operateActivityInfo().getActivityData(2910107)->sign_in_day, day);
        EXPECT_TRUE(game.hand.find(page + "cell1/sprGot").isShown());
        // There is no skip after the last day: it would begin a new week, and the award for all
        // days would be mailed instead of waiting on the page.
        if (day < days) game.server.skip(24 * 3600);
        game.run(0.5);
    }
    std::int64_t chests = server::countItem(game.player, 19010003);
    game.hand.run("wait 1; tap " + page + "cell2/btnGetReward; wait 0.5");
    // The award was taken by the tap above. This second request must be refused, so the chests
    // rise by 3 and not by 6.
    network().sendMsg(CS_SIGN_IN_GET_REWARD{2910107, days + 1});
    game.run(0.3);
    EXPECT_EQ(game.said().back(), lang(13135));  // the refusal, in the player's language
    EXPECT_EQ(server::countItem(game.player, 19010003), chests + 3);
    EXPECT_FALSE(operateActivityInfo().checkRedTemplate4(2910107));
}

TEST(FestivalSignIn, TheAwardForAllDaysIsMailedIfItIsUnclaimed) {
    constexpr int textMail = 132661;
    TestGame game;
    // The reference stays valid while days pass: a std::map doesn't move its records, and this one
    // isn't erased because the activity isn't closed.
    const std::vector<SignInDay>& places = operateActivityInfo().getActivityData(2910107)->activity_data;
    for (int day = 1; day < std::ssize(places); ++day) {
        network().sendMsg(CS_SIGN_IN_GET_REWARD{2910107, day});
        game.run(0.2);
        EXPECT_THAT(game.mailed(textMail), testing::IsEmpty()) << day;
        // Here the skip also follows the seventh day. It leads into the next week, where the
        // unclaimed award is mailed.
        game.server.skip(24 * 3600);
        game.run(0.5);
    }
    EXPECT_THAT(game.mailed(textMail), testing::ElementsAre(places.back().award));
    game.server.skip(7 * 24 * 3600);  // a week without a sign-in: no mail
    game.run(0.5);
    EXPECT_EQ(game.mailed(textMail).size(), 1u);
}

TEST(FestivalExchange, ItemsFromADungeonAreExchangedUntilTheLimit) {
    TestGame game;
    server::did(game.player, {server::Did::passDupKind, int(DupType::STORY), 5});
    game.run(0.2);
    std::int64_t found = 0;
    for (int song : {7529001, 7529002, 7529003}) found += server::countItem(game.player, song);
    // Each of the five runs gives at least one song.
    EXPECT_GE(found, 5);
    EXPECT_THAT(game.said(), testing::Contains(testing::HasSubstr("残谱")));
    const std::string row = "FestivalUI/page:EXCHANGE/exchangelist/inner/item1/";
    // Removes the songs found above, so that the counts below start from 0.
    server::emptyBag(game.player);
    FestivalActivity::openFestivalUI("EXCHANGE");
    game.hand.wait(0.5);
    // Ten exchanges of 3 songs use 30 of the 33, and the 3 left would pay for one more. The
    // eleventh is therefore refused because of the limit and not the price.
    server::giveItem(game.player, 7529001, 33, BagSource::OTHER);  // while the page is open
    game.run(0.2);
    for (int times = 0; times < 10; ++times) game.hand.run("tap " + row + "exchange; wait 0.3");
    EXPECT_EQ(server::countItem(game.player, 7529001), 3);
    EXPECT_EQ(server::countItem(game.player, 7170001), 100);
    game.hand.run("tap " + row + "exchange; wait 0.3");
    EXPECT_THAT(game.said(), testing::Contains(lang(71660)));
    EXPECT_EQ(server::countItem(game.player, 7529001), 3);
}

TEST(FestivalExchange, ACostumeWithAllItsCopiesIsRefusedUntilOneIsGone) {
    constexpr int costume = 21010002, copies = 10;  // the costume for men
    TestGame game;
    server::emptyBag(game.player);
    for (int song : {7529001, 7529002, 7529003}) server::giveItem(game.player, song, 20, BagSource::OTHER);
    FestivalActivity::openFestivalUI("EXCHANGE");
    game.hand.wait(0.5);
    // The row is further down the list, so the list is dragged up before the tap.
    const std::string exchange =
        "drag 700,120 700,470; wait 1; tap FestivalUI/page:EXCHANGE/exchangelist/inner/item6/exchange";
    server::giveItem(game.player, costume, copies, BagSource::OTHER);  // while the page is open
    game.hand.run("wait 0.3; " + exchange + "; wait 0.3");
    EXPECT_EQ(game.said().back(), lang(Item::textHasIt));
    // The refusal must come before the payment: all 20 songs are still there.
    EXPECT_EQ(server::countItem(game.player, 7529001), 20);
    // With one copy gone the costume is needed again, and the same tap now takes the 20 songs and
    // restores the tenth copy.
    server::takeItem(game.player, costume, 1);
    game.hand.run("wait 0.3; " + exchange + "; wait 0.3");
    EXPECT_EQ(server::countItem(game.player, costume), copies);
    EXPECT_EQ(server::countItem(game.player, 7529001), 0);
}

TEST(OperateActivityHall, AnActivityThatEndsClosesItsPageAndSaysSo) {
    TestGame game;
    game.hand.open("OperateActivityHallUI 2910105");
    game.hand.wait(0.5);
    // The status 0 closes an activity, and 2 below opens it again.
    game.server.command("operate 2910104 0");  // another activity ends: the current page stays
    game.run(0.3);
    EXPECT_EQ(uiManager().opened<FrameOfOpenActivity>()->getSelectedTabKey(), "2910105");
    EXPECT_THAT(game.said(), testing::Not(testing::Contains(lang(texts::activityOver))));
    game.server.command("operate 2910105 0");
    game.run(0.3);
    EXPECT_THAT(game.said(), testing::Contains(lang(texts::activityOver)));
    EXPECT_TRUE(uiManager().isUIOpened(Screen::OperateActivityHallUI));
    // Closing removes the whole record, not just its place in the list.
    EXPECT_FALSE(operateActivityInfo().getActivityData(2910105));
    FestivalActivity::openFestivalUI("EXCHANGE");
    game.hand.wait(0.5);
    game.server.command("operate 2910106 0");
    game.run(0.3);
    EXPECT_FALSE(festivals().isRunning("EXCHANGE"));
    // Opening sends the configuration and the data again, which the erased record needs before the
    // festival can run.
    game.server.command("operate 2910106 2");
    game.run(0.3);
    EXPECT_TRUE(festivals().isRunning("EXCHANGE"));
}

// Both must survive the new connection: the tab that the player had chosen, and a record that is
// complete again behind it.
TEST(OperateActivityHall, AReconnectKeepsTheOpenPage) {
    TestHud game;
    game.logIn();
    game.hand.open("OperateActivityHallUI 2910105");
    game.hand.wait(0.5);
    game.reconnect();
    game.run(1);
    auto* hall = uiManager().opened<FrameOfOpenActivity>();
    ASSERT_TRUE(hall);
    EXPECT_EQ(hall->getSelectedTabKey(), "2910105");
    EXPECT_TRUE(operateActivityInfo().getActivityData(2910105)->isReady());
}

TEST(OperateActivityHall, AnOpenPageShowsTheNewTimeAfterMidnight) {
    const std::pair<const char*, const char*> pages[] = {
        {"OperateActivityHallUI 2910102", "OperateActivityHallUI/page:2910102/top/toptime"},
        {"OperateActivityHallUI rushGoods", "OperateActivityHallUI/page:rushGoods/top/rtTxtActivityTime"},
        {"FestivalUI LOGINGAME", "FestivalUI/page:LOGINGAME/title/rtTitleInfo"}};
    for (const auto& [page, time] : pages) {
        // A new game for each page, so that no page profits from an update that an earlier one
        // caused.
        TestGame game;
        // The bargains begin on the eighth day, so their page can't be opened earlier.
        game.server.skip(7 * 24 * 3600);
        game.run(0.5);
        game.hand.open(page);
        game.hand.wait(0.5);
        // Another week puts every end time that the page showed at first into the past. A page
        // that kept the old one would show no time left.
        game.server.skip(7 * 24 * 3600);
        game.run(0.5);
        EXPECT_THAT(game.text(time), testing::Not(testing::HasSubstr(timeLeft(0)))) << page;
    }
}
