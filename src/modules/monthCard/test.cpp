/*
 * Checks the month card from its purchase to its end, with the client, the server and the payment
 * driven by the test. Where a test buys directly, it takes the first entry of the goods list, so
 * the list has to be requested before. Then time is moved on, and what the client keeps is
 * compared with the bag and the mails. Packets and their answers need game.run or game.waitFor
 * before a result can be read.
 */
#include "config/AwardRow.h"
#include "modules/cashGift/CashGift.h"
#include "modules/master/Bag.h"
#include "modules/monthCard/MonthCard.h"
#include "modules/recharge/PayingGame.h"
#include "modules/sdk/WebLogic.h"
#include "modules/welfareHall/WelfareHall.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

static const MonthCardInfo& card() { return kept<MonthCardInfo>(); }

TEST(MonthCard, ACardPaysOnceADayAndTheNextIsSoldInItsLastDays) {
    PayingGame game;
    Recharge::requestGoodsList();
    game.run(0.2);
    auto buy = [&] {
        Recharge::buyGoods(rechargeInfo().monthCardList.begin()->second);
        game.pay();
    };
    // Claims twice in a row. The server marks the day as taken with the first request, so the
    // second grants nothing: the bag gains 20, not 40.
    auto take = [&] {
        network().sendMsg(CS_GET_MONTH_CARD_AWARD{});
        network().sendMsg(CS_GET_MONTH_CARD_AWARD{});
        game.run(0.2);
    };
    buy();
    game.waitFor([] { return card().state == MONTH_STATE_GET; });
    EXPECT_EQ(card().days, 30);
    take();
    EXPECT_EQ(card().state, MONTH_STATE_GOT);
    EXPECT_EQ(Bag::getCntByItemTId(7170001), 20);
    // Day 1 plus 27 days is day 28, and 30 - 27 = 3 days are left.
    game.server.skip(27 * 24 * 3600);
    game.run(0.2);
    EXPECT_EQ(card().state, MONTH_STATE_GET);
    EXPECT_EQ(card().days, 3);
    // While days are left, the server sells the next card only after today's award is taken, so
    // the claim has to come before the purchase.
    take();
    buy();
    // Renewing moves the end by 30 days and keeps the beginning: 3 + 30 = 33 days, still on day
    // 28.
    game.waitFor([] { return card().days == 33; });
    EXPECT_EQ(card().nowDay, 28);
    // Today is now the card's end, so no day is left. The next purchase begins a new card today,
    // on day 1.
    game.server.skip(33 * 24 * 3600);
    game.run(0.2);
    EXPECT_EQ(card().state, MONTH_STATE_BUY);
    buy();
    game.waitFor([] { return card().days == 30; });
    EXPECT_EQ(card().nowDay, 1);
}

TEST(MonthCard, UnclaimedDaysAreMailed) {
    constexpr int textMail = 50145003;
    PayingGame game;
    Recharge::requestGoodsList();
    game.run(0.2);
    Recharge::buyGoods(rechargeInfo().monthCardList.begin()->second);
    game.pay();
    game.waitFor([] { return card().state == MONTH_STATE_GET; });
    game.server.skip(24 * 3600);
    game.run(0.2);
    EXPECT_EQ(Bag::getCntByItemTId(7170001), 0);
    EXPECT_THAT(game.mailed(textMail), testing::ElementsAre(conf::awardsOf(monthCardAward)));
    network().sendMsg(CS_GET_MONTH_CARD_AWARD{});
    game.run(0.2);
    game.server.skip(24 * 3600);
    game.run(0.2);
    EXPECT_EQ(game.mailed(textMail).size(), 1u);  // no new mail: that day's award was claimed
    // Claimed up to day 2 and now on day 6: days 3, 4 and 5 go out in one mail, hence three times
    // the count.
    game.server.skip(3 * 24 * 3600);
    game.run(0.2);
    std::vector<Awards> mailed = game.mailed(textMail);  // the newest first
    ASSERT_EQ(mailed.size(), 2u);
    EXPECT_EQ(mailed[0].at(0).cnt, 3 * conf::awardsOf(monthCardAward).at(0).cnt);
}

TEST(MonthCard, ACardBoughtWhileTheClockWasAheadPaysItsOtherDays) {
    TempFolder folder;
    {
        PayingGame game(folder / "players.db");
        // The card is saved with its days counted from a clock 40 days ahead. The second game
        // opens the same file without that advance.
        game.client.clock.advance(40 * secondsOfDay);
        Recharge::requestGoodsList();
        game.run(0.2);
        Recharge::buyGoods(rechargeInfo().monthCardList.begin()->second);
        game.pay();
        game.waitFor([] { return card().state == MONTH_STATE_GET; });
        network().sendMsg(CS_GET_MONTH_CARD_AWARD{});
        game.run(0.2);
    }
    PayingGame game(folder / "players.db");
    EXPECT_EQ(card().state, MONTH_STATE_GOT);
    game.server.skip(secondsOfDay);
    game.run(0.2);
    EXPECT_EQ(card().state, MONTH_STATE_GET);
}

namespace {

// The fields match those of server::MonthCard, but hold seconds. cardOf recognises such a save by
// its end and turns it into day numbers.
struct CardBefore {  // as older versions saved it: the first second of each day
    std::int64_t begin = 0, end = 0, taken = 0;
    RECORD(begin, end, taken)
};

}

TEST(MonthCard, AnOlderSaveKeepsItsDays) {
    // With the award taken yesterday, the first unpaid day is today, which isn't over yet: the
    // award can be claimed and no mail is due.
    for (int takenDaysAgo : {0, 1}) {
        TempFolder folder;
        std::int64_t player = 0, today = 0;
        {
            // Creates the player and tells its id and the day's first second. It has to end before
            // the record is written to the same file.
            TestGame game(folder / "players.db");
            player = std::int64_t(game.player.id);
            today = game.server.dayStart();
        }
        // From begin to end it is 30 days; 27 have passed, so 3 are left and today is day 28.
        CardBefore old{today - 27 * secondsOfDay, today + 3 * secondsOfDay, today - takenDaysAgo * secondsOfDay};
        server::Store(folder / "players.db").write(player, "server::MonthCard", server::savedBytes(old));
        TestGame game(folder / "players.db");
        EXPECT_EQ(card().state, takenDaysAgo ? MONTH_STATE_GET : MONTH_STATE_GOT);
        EXPECT_EQ(std::pair(card().days, card().nowDay), std::pair(3, 28));
        EXPECT_TRUE(game.mailed(50145003).empty());
    }
}

TEST(MonthCard, CardAndPackPayOnceADayInAllTimeZones) {
    PayingGame game;
    Recharge::requestGoodsList();
    game.run(0.2);
    const RechargeInfo& shop = rechargeInfo();
    Recharge::buyGoods(shop.monthCardList.begin()->second);
    game.pay();
    game.waitFor([] { return card().state == MONTH_STATE_GET; });
    network().sendMsg(CS_GET_MONTH_CARD_AWARD{});
    game.run(1);
    auto stateOfPack = [] { return kept<CashGiftInfo>().getStateByType(1); };
    Recharge::buyGoods(shop.cashList.begin()->second);
    game.pay();
    game.waitFor([&] { return stateOfPack() == CashGiftState::bought; });
    const std::int64_t bought = game.client.clock.wallTime();
    auto awardsAfter = [&](int hours, int zone) {  // zone: hours ahead of UTC; it was 10:00 in zone 8
        game.client.clock.setManual(bought + hours * 3600 * 1000, zone * 3600);
        game.run(1);  // the server looks at its day again, as after a restart
        network().sendMsg(CS_GET_MONTH_CARD_AWARD{});
        network().sendMsg(CS_PLAYER_CASH_AWARDS{});  // no pack: the server only tells their states
        game.run(0.2);
        return Bag::getCntByItemTId(7170001) / 20;
    };
    // 10:00 in zone 8 is 02:00 UTC, so it is 03:00 in zone 1 and 11:00 in zone 9. In zone -5 it is
    // 01:00 four hours later and 11:00 fourteen hours later, when zone 8 reaches midnight. The
    // date stays the same, so nothing more is paid.
    for (auto [hours, zone] : {std::pair(0, 1), {0, 9}, {4, -5}, {14, -5}}) {
        EXPECT_EQ(awardsAfter(hours, zone), 1) << zone;
        EXPECT_EQ(stateOfPack(), CashGiftState::bought) << zone;
    }
    EXPECT_EQ(awardsAfter(24, 8), 2);
    EXPECT_EQ(stateOfPack(), CashGiftState::canBuy);
}

TEST(MonthCard, TheCardsLastDayIsNotTakenForNoCard) {
    TestClient game;
    // The values are the status, the days left and the current day. A taken award with one day
    // left ends the card without offering a new one yet.
    game.receive(SC_MONTH_CARD_INFO{MONTH_STATE_GOT, 1, 30});
    EXPECT_EQ(card().state, MONTH_STATE_OVER);
    game.receive(SC_MONTH_CARD_INFO{MONTH_STATE_GET, 1, 30});
    EXPECT_EQ(card().state, MONTH_STATE_GET);
    game.receive(SC_MONTH_CARD_INFO{MONTH_STATE_GOT, 0, 0});
    EXPECT_EQ(card().state, MONTH_STATE_BUY);
}

TEST(MonthCard, ItsPageInTheHallSellsItAndPaysItsAwards) {
    PayingGame game;
    WelfareHall::openWelfareHallUI("monthCard");
    game.hand.wait(0.5);
    EXPECT_EQ(game.hand.what("page:monthCard/btnBuy"), "WelfareHallUI/page:monthCard/btnBuy, of MonthCardUI");
    game.hand.tap("WelfareHallUI/page:monthCard/btnBuy");
    game.pay();
    game.waitFor([] { return card().state == MONTH_STATE_GET; });
    game.hand.wait(0.5);
    EXPECT_TRUE(welfarePages().hasAward("monthCard"));
    game.hand.tap("WelfareHallUI/page:monthCard/btnBuy");
    game.hand.wait(0.5);
    EXPECT_EQ(card().state, MONTH_STATE_GOT);
}

TEST(MonthCard, TwoTapsPayOnce) {
    PayingGame game;
    WelfareHall::openWelfareHallUI("monthCard");
    game.hand.wait(0.5);
    int orders = 0;
    webLogic().hooks.pay = [&](const PayOrder&) { ++orders; };
    game.hand.rush("WelfareHallUI/page:monthCard/btnBuy", 2);
    game.waitFor([&] { return orders > 0; });
    // Stopping at the first order would miss a second one that comes a little later, so time goes
    // on in small steps.
    for (int i = 0; i < 200; ++i) game.web.pass(0.001), game.run(0.0001);
    EXPECT_EQ(orders, 1);
}
