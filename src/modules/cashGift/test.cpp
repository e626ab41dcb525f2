/*
 * Takes packs through the whole purchase: a tap in the window, the payment, the server's new
 * state, then the claim or the mail. The tests about time skip a day at different points of that
 * path, to see that goods belong to the day they were ordered on and that the window moves on to
 * the new day. The last test checks only how the table picks a pack and its awards.
 */
#include "config/CashGiftRow.h"
#include "core/utils/Lang.h"
#include "modules/cashGift/CashGift.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/recharge/PayingGame.h"
#include "modules/vip/Vip.h"
#include "protocol/PlayerProtocol.h"

#include <gmock/gmock.h>

static CashGiftState stateOf(int pack) { return kept<CashGiftInfo>().getStateByType(pack); }
static const std::string page = "CashGiftWindowUI/page:page/";

TEST(CashGift, APackIsBoughtClaimedAndSoldAgainTheNextDay) {
    PayingGame game;
    CashGift::openCashGiftUI();
    game.hand.wait(0.5);
    EXPECT_TRUE(CashGift::checkGiftCanBuy() && !CashGift::checkHasGiftCanGet());
    game.hand.tap(page + "pack2/btnGet");
    game.pay();
    game.waitFor([] { return stateOf(2) == CashGiftState::bought; });
    // Buying a pack adds neither VIP level nor charged total.
    EXPECT_EQ(vipInfo().getVipLv(), 0);
    EXPECT_EQ(master().attributes().allCharge, 0);

    const CashAward& award = conf::cashGiftOf(1, 2).awards_open.front();
    game.hand.wait(0.5);
    game.hand.tap(page + "pack2/btnGet");
    game.hand.wait(0.5);
    EXPECT_EQ(stateOf(2), CashGiftState::taken);
    EXPECT_EQ(Bag::getCntByItemTId(award.item_id), award.item_num);
    // The same button pays, claims and, once the pack is taken, only gives a message.
    game.hand.tap(page + "pack2/btnGet");
    EXPECT_THAT(game.said(), testing::Contains(lang(132804)));

    for (int pack : {1, 3}) {  // paid for and not claimed
        game.hand.wait(0.5);
        game.hand.tap(page + "pack" + std::to_string(pack) + "/btnGet");
        game.pay();
        game.waitFor([=] { return stateOf(pack) == CashGiftState::bought; });
    }
    game.server.skip(24 * 3600);
    game.run(0.2);
    // One mail each for packs 1 and 3. Pack 2 was claimed, so it must not be mailed as well.
    EXPECT_EQ(game.mailed(50112003).size(), 2u);
    EXPECT_TRUE(stateOf(1) == CashGiftState::canBuy && stateOf(2) == CashGiftState::canBuy);
    // The window was never reopened: the first cell has to change to the second day's item by
    // itself.
    int shown = dynamic_cast<ItemGrid&>(game.hand.find(page + "pack1/upper/cell1")).getTid();
    EXPECT_EQ(shown, conf::cashGiftOf(2, 1).awards_open.front().item_id);
}

TEST(CashGift, ThePaymentWindowClosesAtMidnight) {
    PayingGame game;
    CashGift::openCashGiftUI();
    game.hand.wait(0.5);
    game.hand.tap(page + "pack2/btnGet");
    game.waitFor([] { return uiManager().isUIOpened(Screen::CashierUI); });
    // Shows first that the payment window stays open while the day lasts, so that its closing
    // below is due to the new day.
    game.run(4);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::CashierUI));
    game.server.skip(24 * 3600);
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::CashierUI));
}

TEST(CashGift, APaymentConfirmedTheNextDayBringsThePackOfItsDay) {
    PayingGame game;
    CashGift::openCashGiftUI();
    game.hand.wait(0.5);
    game.hand.tap(page + "pack1/btnGet");
    game.waitFor([] { return uiManager().isUIOpened(Screen::CashierUI); });
    // The first confirmation fails and uses up the counter. The day changes before a later attempt
    // succeeds, so the receipt arrives a day after the order.
    game.web.switches.failNext = 1;
    game.pay();
    game.waitFor([&] { return game.web.switches.failNext == 0; });
    game.server.skip(24 * 3600);
    game.run(20);
    game.waitFor([&] { return !game.mailed(50112003).empty(); });
    EXPECT_EQ(game.mailed(50112003).at(0).at(0).itemTId, conf::cashGiftOf(1, 1).awards_open.front().item_id);
    // The late payment is settled by mail and leaves the new day's pack 1 unsold.
    EXPECT_EQ(stateOf(1), CashGiftState::canBuy);
}

TEST(CashGift, ThePacksFollowTheServersWeekAndThenThePlayersLevel) {
    TestClient game;
    EXPECT_EQ(conf::cashGiftOf(1, 1).id, 1);
    // Seven days of three packs make 21 rows: day 7, pack 3 is 6 * 3 + 3 = 21, and day 8 starts
    // again at 1.
    EXPECT_EQ(conf::cashGiftOf(7, 3).id, 21);
    EXPECT_EQ(conf::cashGiftOf(8, 1).id, 1);
    EXPECT_EQ(conf::cashGiftOf(14, 3).id, 21);
    const CashGiftRow& row = conf::cashGiftOf(8, 1);
    // Comparing addresses shows that this very list was chosen, even if another has equal content.
    // Through day 7 the level plays no part; from day 8 each limit is inclusive, so level_1 itself
    // still gets the first list.
    EXPECT_EQ(&row.awardsFor(7, 100), &row.awards_open);
    EXPECT_EQ(&row.awardsFor(8, row.level_1), &row.awards_level_1);
    EXPECT_EQ(&row.awardsFor(8, row.level_1 + 1), &row.awards_level_2);
    EXPECT_EQ(&row.awardsFor(8, row.level_2 + 1), &row.awards_level_3);
}
