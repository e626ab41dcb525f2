/*
 * Plays the shop with client and server together: the tests tap buttons or send requests, let time
 * run, and compare what the windows show with what the player on the server owns. Money set on
 * game.player reaches the client only after a run(), while a packet passed to receive() changes
 * the client alone, so that both sides can differ on purpose. Some tests send CS_SHOP_BUY directly
 * to reach the server's checks without those of the client.
 */
#include "config/AwardRow.h"
#include "config/DressTipRow.h"
#include "config/DupRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/SevenDaysRow.h"
#include "config/SkillUpRow.h"
#include "config/TitleRow.h"
#include "config/VipRow.h"
#include "core/ui/TableView.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagFixture.h"
#include "modules/dress/DressServer.h"
#include "modules/equip/EquipServer.h"
#include "modules/item/GainWays.h"
#include "modules/item/Needed.h"
#include "modules/master/Bag.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "modules/master/SkillServer.h"
#include "modules/mount/MountDefine.h"
#include "modules/shop/Shop.h"
#include "modules/shop/ShopDefine.h"
#include "modules/shop/ShopInfo.h"
#include "modules/title/TitleServer.h"
#include "protocol/GuildProtocol.h"
#include "protocol/IllusionProtocol.h"
#include "protocol/SystemProtocol.h"
#include "server/Awards.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

static const std::string page = "ShopUI/page:shop/";

// Searches by tab and name together, because an item such as 强化石 is sold in more than one tab with
// a row for each. A missing name ends the test at once, so callers can use the reference untested.
static const ShopRow& goods(ShopTab tab, const std::string& name) {
    for (const ShopRow& row : conf::shop_data().rows())
        if (row.category_id == tab && row.name == name) return row;
    fail("the shop has no " + name);
}

TEST(Shop, APurchaseIsPaidForAndSurvivesARestart) {
    TempFolder folder;
    auto row = []() -> const ShopRow& { return goods(ShopTab::honor, "剑魄"); };
    {
        // The block ends this game before the second one opens the same file; the folder outlives
        // both.
        TestGame game(folder.path + "/players.db");
        game.player.set(UPDATE_HONOR, 1000);
        game.run(0.6);
        Shop::onbuy(ShopTab::gold);
        game.hand.tap("ShopUI/left/tabList/inner/item6");    // opens the tab for honour
        game.hand.tap(page + "goodList/inner/item1/item2");  // 剑魄, 120 each
        EXPECT_EQ(game.text(page + "right/univalence/name"), "剑魄");

        game.hand.tap(page + "right/quantity/count");  // picks a count on the keypad
        game.hand.wait(0.3);
        // Empties the entry first, so that the count is the 5 alone.
        game.hand.tap("NumKeyboardUI/keyboard/btnDel");
        game.hand.tap("NumKeyboardUI/keyboard/btn5");
        game.hand.tap("NumKeyboardUI/keyboard/btnOk");
        game.hand.wait(0.3);
        // Five pieces at 120 each; of the 1000 honour, 400 are left below.
        EXPECT_EQ(game.text(page + "right/total/totalNumber"), "600");
        game.hand.tap(page + "right/btnBuy");
        game.run(0.6);
        EXPECT_EQ(Bag::getCntByItemTId(row().item_id), 5);
        EXPECT_EQ(purse().amount("honor"), 400);
        EXPECT_EQ(shopInfo().getBuyInfoById(row().id), 5);
        EXPECT_THAT(game.said(), testing::Contains(testing::HasSubstr("×5")));
    }
    TestGame game(folder.path + "/players.db");
    EXPECT_EQ(Bag::getCntByItemTId(row().item_id), 5);
    EXPECT_EQ(purse().amount("honor"), 400);
    // The new client knows this count only because the server stored it and sends it when the
    // player enters.
    EXPECT_EQ(shopInfo().getBuyInfoById(row().id), 5);
}

TEST(Shop, ALinkToAnItemSelectsItAndScrollsToIt) {
    TestGame game;
    const ShopRow& last = *shopInfo().getItemByTab(ShopTab::bindGold).back().row;
    int line = (int(shopInfo().getItemByTab(ShopTab::bindGold).size()) + 1) / 2;  // the last line; a line has two items
    ASSERT_GT(line, 5);                                                           // the line isn't visible at first
    gainWays().goFrom(conf::item_data().find(last.item_id), 130);
    game.run(0.6);
    // The link names only the item, so this also shows that the tab for bound gold was opened.
    EXPECT_EQ(game.text(page + "right/univalence/name"), last.name);
    EXPECT_TRUE(dynamic_cast<TableView&>(game.hand.find(page + "goodList")).getItemByIndex(line));
    game.hand.tap("ShopUI/left/tabList/inner/item2");  // other tabs begin with their first item
    game.run(0.6);
    EXPECT_EQ(game.text(page + "right/univalence/name"), shopInfo().getItemByTab(ShopTab::gold).front().row->name);
}

TEST(Shop, ACostumeHasTheNameOfTheVersionForThePlayersSex) {
    constexpr int inkCostume = 21010003;  // 墨染江山, for a woman 墨染烟罗
    TestGame game;
    for (auto [sex, name] : {std::pair{SEX_MAN, "墨染江山"}, {SEX_WOMAN, "墨染烟罗"}}) {
        // Both rounds open the same row of the shop, so the name must come from the item for the
        // player's sex, as nameOf() finds it.
        master().attributes().sex = sex;
        Shop::onbuy(ShopTab::gold, inkCostume);
        game.run(0.6);
        EXPECT_EQ(game.text(page + "right/univalence/name"), name);
        // Closed so that the next round builds the window for the other sex.
        uiManager().closeUI("ShopUI");
    }
}

TEST(Shop, TheListKeepsItsPositionAfterAPurchase) {
    TestGame game;
    auto items = shopInfo().getItemByTab(ShopTab::bindGold);
    // Searches from the end for a row that isn't reset, to get a place far down the list.
    auto last = std::find_if(items.rbegin(), items.rend(), [](auto& item) { return item.row->is_reset == 0; });
    ASSERT_NE(last, items.rend());
    const ShopRow& book = *last->row;
    int line = int(items.rend() - last - 1) / 2 + 1;
    game.player.set(UPDATE_BIND_GOLD, 100000);
    gainWays().goFrom(conf::item_data().find(book.item_id), 130);
    game.run(0.6);
    // The reference is used again after the purchase, so the list must be updated in place and not
    // be built anew.
    auto& list = dynamic_cast<TableView&>(game.hand.find(page + "goodList"));
    ASSERT_TRUE(list.getItemByIndex(line));
    game.hand.tap(page + "right/quantity/add");
    game.hand.tap(page + "right/btnBuy");
    game.run(1);
    // One tap on add raises the count from 1 to 2.
    EXPECT_EQ(Bag::getCntByItemTId(book.item_id), 2);
    EXPECT_TRUE(list.getItemByIndex(line));
    EXPECT_EQ(game.text(page + "right/quantity/number"), "1");  // so that a hurried second tap buys only one
}

TEST(Shop, TheLastPieceThatThePlayerNeedsLeavesTheList) {
    TestGame game(60);
    const ShopRow& drawing = goods(ShopTab::gold, "兵刃图纸");
    game.player.set(UPDATE_GOLD, 1'000'000);
    game.run(0.6);
    Shop::onbuy(ShopTab::gold, drawing.item_id);
    game.run(0.6);
    auto items = shopInfo().getItemByTab(ShopTab::gold);
    int place = int(std::ranges::find(items, &drawing, &ShopItem::row) - items.begin());
    auto& list = dynamic_cast<TableView&>(game.hand.find(page + "goodList"));
    // Remembers the place instead of the item, to see below whether something else has moved into
    // it.
    std::string line = page + "goodList/inner/" + list.getItemByIndex(place / 2 + 1)->getName();
    auto nameThere = [&] { return game.text(line + (place % 2 == 0 ? "/item1/name" : "/item2/name")); };
    ASSERT_EQ(nameThere(), drawing.name);
    // The largest count is all that the player can still use, so after this purchase the need is 0
    // and the item is gone, not grey.
    game.hand.run("tap " + page + "right/quantity/max; tap " + page + "right/btnBuy");
    game.run(1);
    ASSERT_EQ(shopInfo().getIsGray(drawing), SoldOut::gone);
    EXPECT_NE(nameThere(), drawing.name);
}

TEST(Shop, ABagExtensionCanBeBoughtWithAFullBag) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 1000);
    // As each costume takes a cell of its own, a count equal to the free cells fills the bag
    // exactly.
    server::giveItem(game.player, 21010003, Bag::getRemainCapacity(), BagSource::OTHER);  // one per cell
    game.run(0.6);
    ASSERT_EQ(Bag::getRemainCapacity(), 0);
    // This one must fail for lack of room, while the extension after it is sold. The gold shows
    // it: the 50 spent are for the extension alone.
    network().sendMsg(CS_SHOP_BUY{goods(ShopTab::gold, "复活药水").id, 1});
    network().sendMsg(CS_SHOP_BUY{goods(ShopTab::gold, "乾坤袋").id, 1});
    game.run(0.6);
    EXPECT_EQ(game.player.data.gold, 950);
    // All ten new cells are free, as the extension was used at once and lies in none of them.
    EXPECT_EQ(Bag::getRemainCapacity(), 10);
}

TEST(Shop, TooLittleMoneyBuysNothing) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 0);
    game.player.set(UPDATE_HONOR, 7);
    game.run(3);  // until the message about the changed money is gone
    Shop::onbuy(ShopTab::honor);
    game.hand.tap(page + "right/btnBuy");
    // The client itself refuses with the text of the page for honour; no recharge is offered,
    // since gold wouldn't help.
    EXPECT_EQ(game.said(), list(lang(69914)));
    Shop::onbuy(ShopTab::gold);
    game.hand.tap(page + "right/btnBuy");
    game.run(0.3);
    EXPECT_TRUE(uiManager().isUIOpened("TipsUI"));  // offers to recharge
    // Covers both taps: neither the one for honour nor the one for gold reached the server.
    EXPECT_EQ(game.sent<CS_SHOP_BUY>().size(), 0u);

    network().sendMsg(CS_SHOP_BUY{goods(ShopTab::gold, "复活药水").id, 1});  // the server refuses, too
    game.run(0.6);
    EXPECT_EQ(game.player.data.gold, 0);
    EXPECT_EQ(Bag::getCntByItemTId(18010001), 0);
}

TEST(Shop, OnASlowConnectionASecondBoundGoldPurchaseTakesNoGold) {
    TestGame game;
    const ShopRow &first = goods(ShopTab::bindGold, "双倍灵露"), &second = goods(ShopTab::bindGold, "强化石");
    game.player.set(UPDATE_GOLD, 100);
    // Exactly enough for the first item, so whatever is bought after it would have to be paid in
    // gold.
    game.player.set(UPDATE_BIND_GOLD, shopInfo().getPrice(first));
    game.run(0.6);
    // The answers come late, so the purse still shows the full amount when the second item is
    // tapped. Only the noted pending cost can stop that purchase.
    game.server.switches.slow = 3;
    auto buy = [&](const ShopRow& row) {
        Shop::onbuy(ShopTab::bindGold, row.item_id);
        game.run(0.6);
        game.hand.tap(page + "right/btnBuy");
    };
    buy(first);
    game.hand.tap(page + "right/btnBuy");  // a double tap
    // The repeated tap must not be told that money is lacking: the pending cost of the same
    // purchase isn't held against it.
    EXPECT_TRUE(game.said().empty());
    buy(second);
    game.run(8);
    EXPECT_EQ(Bag::getCntByItemTId(first.item_id), 1);
    // Untouched gold proves that the second item wasn't bought, as the server would have taken
    // gold without asking.
    EXPECT_EQ(game.player.data.gold, 100);

    game.player.set(UPDATE_BIND_GOLD, 1000);
    game.run(4);
    // The same item can be bought once the first request is handled and there is enough bound
    // gold.
    buy(second);
    game.run(8);
    EXPECT_EQ(game.player.data.bindGold, 1000 - shopInfo().getPrice(second));
}

TEST(Shop, QuickBuyTakesBoundGoldFirstAndGoldForTheRest) {
    TestGame game;
    const ShopRow& stone = goods(ShopTab::bindGold, "强化石");
    game.player.set(UPDATE_GOLD, 100);
    game.player.set(UPDATE_BIND_GOLD, 10);
    game.run(0.6);
    Shop::quickBuy(stone.item_id, 3);
    game.hand.wait(0.3);
    EXPECT_EQ(game.text("ShopQuickBuyUI/ui/itemcount"), "3");
    game.server.switches.slow = 0.3;
    // The second tap comes while the answer to the first is on its way, and must not buy another
    // three.
    for (int tap = 0; tap < 2; ++tap) game.hand.tap("ShopQuickBuyUI/ui/buy");
    game.run(0.9);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ShopQuickBuyUI));
    EXPECT_EQ(Bag::getCntByItemTId(stone.item_id), 3);
    EXPECT_EQ(game.player.data.bindGold, 0);
    // 10 bound gold and 100 gold make 110. As the bound gold is used up, what remains of the 110
    // after three pieces is gold.
    EXPECT_EQ(game.player.data.gold, 110 - 3 * shopInfo().getPrice(stone));
}

TEST(Shop, QuickBuyGoesOnWithGoldOnceTheLimitForBoundGoldIsUsedUp) {
    TestGame game;
    const ShopRow& stone = goods(ShopTab::bindGold, "强化石");
    game.player.set(UPDATE_GOLD, 10'000);
    game.player.set(UPDATE_BIND_GOLD, 10'000);
    game.run(0.6);
    auto buyMax = [&] {
        Shop::quickBuy(stone.item_id);
        game.hand.wait(0.3);
        game.hand.run("tap ShopQuickBuyUI/ui/max; tap ShopQuickBuyUI/ui/buy");
        game.run(1);
        // Returns what the bag holds in total, not what this round bought.
        return Bag::getCntByItemTId(stone.item_id);
    };
    EXPECT_EQ(buyMax(), stone.max_buy);
    std::int64_t boundGold = game.player.data.bindGold;
    // The total can rise above the limit for bound gold only through the row in the gold tab,
    // which has a count of its own.
    EXPECT_GT(buyMax(), stone.max_buy);
    EXPECT_EQ(game.player.data.bindGold, boundGold);
    game.player.set(UPDATE_GOLD, 0);
    game.run(0.6);
    // Discards the requests sent so far, so that the check below sees only those of the last
    // round.
    game.sent<CS_SHOP_BUY>();
    buyMax();
    // Bound gold is still there, but its limit is reached, and without gold the other row can't be
    // paid.
    EXPECT_TRUE(game.sent<CS_SHOP_BUY>().empty()) << "only bound gold is left";
}

TEST(Shop, ALateAnswerLeavesThePanelForAnotherItemOpen) {
    TestGame game;
    const ShopRow &stone = goods(ShopTab::gold, "强化石"), &ring = goods(ShopTab::gold, "同心戒");
    game.player.set(UPDATE_GOLD, 10'000);
    game.run(0.6);
    Shop::quickBuy(stone.item_id);
    game.hand.wait(0.3);
    // The delay lets the panel for the ring open before the answer about the stone arrives. That
    // answer may close only the panel for its own item.
    game.server.switches.slow = 2;
    game.hand.tap("ShopQuickBuyUI/ui/buy");
    Shop::quickBuy(ring.item_id);
    game.run(5);
    EXPECT_EQ(Bag::getCntByItemTId(stone.item_id), 1);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ShopQuickBuyUI));
}

TEST(Shop, QuickBuyKeepsWhatThePlayerIsTyping) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 10'000);
    game.run(0.6);
    Shop::quickBuy(goods(ShopTab::gold, "强化石").item_id);
    // Leaves the field empty, a state in which a refresh could easily put the old count back.
    game.hand.run("wait 0.3; tap ShopQuickBuyUI/ui/input; key backspace");
    game.player.set(UPDATE_GOLD, 9'999);  // each change of an attribute shows the price again
    game.run(0.6);
    game.hand.type("5");
    // Would be another number if the refresh had filled the empty field before the 5 was typed.
    EXPECT_EQ(game.text("ShopQuickBuyUI/ui/itemcount"), "5");
}

TEST(Shop, ADiscountMakesThingsCheaper) {
    TestGame game;
    int discounts = 0;
    // Six days in a row cover the whole cycle of the server's discounts, in which each item has
    // one turn.
    for (int day = 1; day <= 6; ++day) {
        for (const ShopRow& row : conf::shop_data().rows()) {
            const ShopDiscount* discount = shopInfo().getDiscountPriceInfoById(row.id);
            if (discount) EXPECT_LT(discount->discountprice, row.price) << row.name;
            // Adds 1 for a row with a discount, so a row counts once for each day on which it is
            // cheaper.
            discounts += discount != nullptr;
        }
        // A full day in seconds; the new day makes the server send other discounts.
        game.server.skip(86400);
        game.run(1);
    }
    // Without this the test would also pass if there were no discounts at all.
    EXPECT_GT(discounts, 20);
}

TEST(Shop, APriceThatHasJustRisenIsNotPaidUnseen) {
    TestGame game;
    const ShopRow& ring = goods(ShopTab::gold, "同心戒");
    game.player.set(UPDATE_GOLD, 10000);
    // Quick buy and the shop's window each have a buy button of their own, so both are tried.
    const std::pair<std::string, Call<void()>> buttons[] = {
        {"ShopQuickBuyUI/ui/buy", [&] { Shop::quickBuy(ring.item_id); }},
        {page + "right/btnBuy", [&] { Shop::onbuy(ShopTab::gold, ring.item_id); }}};
    for (const auto& [button, open] : buttons) {
        // Sent to the client alone, and valid long enough to outlast the steps below.
        game.receive(SC_SHOP_DISCOUNT{{{ring.id, 416, 0, gameClock().getServerTime().seconds + 100}}});
        open();
        game.run(2);
        // Discards earlier requests, so that the next check counts only the hurried tap.
        game.sent<CS_SHOP_BUY>();
        // An empty list ends the discount, so the price rises under the player's finger.
        game.receive(SC_SHOP_DISCOUNT{});
        game.hand.rush(button, 1);
        EXPECT_TRUE(game.sent<CS_SHOP_BUY>().empty()) << button;
        // After a second the new price has been on view, and the same tap is accepted.
        game.run(1);
        game.hand.rush(button, 1);
        EXPECT_EQ(game.sent<CS_SHOP_BUY>().size(), 1u) << button;
        uiManager().closeWindows();
        game.run(1);
    }
}

TEST(Shop, LimitsAndDiscountsComeFromTheServer) {
    TestGame game;
    const ShopRow &forEver = goods(ShopTab::bindGold, "青衫落拓"), &daily = goods(ShopTab::bindGold, "双倍灵露");
    auto statesOf = [&](const ShopRow& row) {
        std::vector<SoldOut> found;
        for (const ShopItem& item : shopInfo().getItemByTab(row.category_id)) {
            if (item.row == &row) found.push_back(item.isgray);
        }
        return found;
    };
    // Only the client hears of these purchases; the server still has no count for either row.
    game.receive(SC_SHOP_BUY_INFO{1, {{forEver.id, forEver.max_buy}, {daily.id, daily.max_buy}}});
    // One row is never reset and leaves the list, the other is reset and stays in it as grey.
    EXPECT_EQ(statesOf(forEver), std::vector<SoldOut>());  // gone for good
    EXPECT_EQ(statesOf(daily), list(SoldOut::grey));
    EXPECT_EQ(shopInfo().getItemByTab(ShopTab::bindGold).back().row, &daily);  // behind all that can be bought

    std::int64_t now = gameClock().getServerTime().seconds;
    game.receive(SC_SHOP_DISCOUNT{{{daily.id, 11, now - 5, now + 1}}});
    // 11 is the price from the packet, found here through the item instead of the row.
    EXPECT_EQ(Shop::getPrice(daily.item_id).bindGoldDis, 11);
    game.run(1);
    // Now the clock stands at endTime, which still belongs to the discount; the next step goes
    // past it.
    EXPECT_EQ(shopInfo().getPrice(daily), 11);  // the discount's last second counts
    game.run(1.1);
    EXPECT_EQ(shopInfo().getPrice(daily), daily.price);
    EXPECT_EQ(Shop::getPrice(daily.item_id).bindGoldDis, std::nullopt);

    network().sendMsg(CS_SHOP_BUY{forEver.id, 2});  // more than the limit
    // Plenty of money, so that the limit is the reason for the refusal and not the purse.
    game.player.set(UPDATE_BIND_GOLD, 100000);
    game.run(0.2);
    EXPECT_EQ(Bag::getCntByItemTId(forEver.item_id), 0);
}

TEST(Shop, ClosedEntriesCloseTabsOrTheWholeShop) {
    TestGame game;
    // Builds the packet's JSON: entries 3 and 5 would give {"block_id": [3,5]}.
    auto close = [&](std::initializer_list<ClosedEntry> entries) {
        std::string numbers;
        for (ClosedEntry entry : entries) numbers += (numbers.empty() ? "" : ",") + std::to_string(entry);
        game.receive(SC_CLOSED_ENTRY{"{\"block_id\": [" + numbers + "]}"});
    };
    close({ENTRY_SHOP_HONOR});
    // It opens because getOpenTabid() still finds other tabs open; the closed tab is noticed only
    // on buying.
    Shop::onbuy(ShopTab::honor);  // the shop still opens, but doesn't sell
    // Enough honour, so that the refusal must come from the closed entry.
    game.player.set(UPDATE_HONOR, 100000);
    game.run(3);
    game.hand.tap(page + "right/btnBuy");
    EXPECT_EQ(game.sent<CS_SHOP_BUY>().size(), 0u);
    EXPECT_EQ(game.said(), list(lang(70549)));
    uiManager().closeUI(Screen::ShopUI);
    close({ENTRY_SHOP});
    Shop::onbuy();
    // With the whole shop closed no tab is open any more, so onbuy() stops before it opens a
    // window.
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ShopUI));
}

TEST(Shop, TheLargestCountIsOneThatTheServerSells) {
    TestGame game;
    // So much gold that the purse doesn't bound the count.
    game.player.set(UPDATE_GOLD, 900'000'000);
    game.run(0.6);
    Shop::onbuy(ShopTab::gold);
    game.run(0.6);
    // Makes sure that the first item has no limit either, which leaves maxBoughtAtOnce as the only
    // bound.
    ASSERT_EQ(shopInfo().getItemByTab(ShopTab::gold).front().row->max_buy, 0);
    game.hand.tap(page + "right/quantity/max");
    EXPECT_EQ(game.text(page + "right/quantity/number"), std::to_string(maxBoughtAtOnce));
}

TEST(Shop, TheCountStaysWithinMoneyAndLimitAndSoldOutItemsMoveToTheEnd) {
    TestGame game;
    const ShopRow& first = *shopInfo().getItemByTab(ShopTab::bindGold).front().row;
    ASSERT_GT(first.max_buy, 4);
    std::int64_t one = shopInfo().getPrice(first);
    Shop::onbuy(ShopTab::bindGold);
    // Pairs of money and largest count. At a price of 20 they would be 19, 61 and 20000: too
    // little for one still shows 1, 61 buys 3, and in the last case the limit counts.
    const std::pair<std::int64_t, int> maxByPurse[] = {{one - 1, 1}, {3 * one + 1, 3}, {1000 * one, first.max_buy}};
    for (auto [money, max] : maxByPurse) {
        game.player.set(UPDATE_BIND_GOLD, money);
        game.run(0.6);
        game.hand.tap(page + "right/quantity/max");
        // One more tap after the maximum, which must not raise the count.
        game.hand.tap(page + "right/quantity/add");
        EXPECT_EQ(game.text(page + "right/quantity/number"), std::to_string(max));
        EXPECT_EQ(game.text(page + "right/total/totalNumber"), std::to_string(max * one));
    }
    // The purse still has the 1000 prices of the last round, from which the whole limit is bought
    // once.
    std::int64_t left = game.player.data.bindGold - first.max_buy * one;
    game.hand.tap(page + "right/btnBuy");
    for (int tap = 2; tap <= 4; ++tap) {  // further taps buy nothing else
        game.run(0.35);
        game.hand.rush(page + "right/btnBuy");
    }
    game.run(0.6);
    EXPECT_EQ(game.player.data.bindGold, left);
    std::vector<ShopItem> items = shopInfo().getItemByTab(ShopTab::bindGold);
    EXPECT_EQ(items.back(), (ShopItem{&first, SoldOut::grey}));
    // The selection has moved to the first item, as the bought one went to the end. Further taps
    // must not buy the newly selected item by accident.
    EXPECT_EQ(game.text(page + "right/univalence/name"), items.front().row->name);

    game.client.clock.advance(86400);  // the window stays open over midnight
    game.run(0.6);
    // The day's reset has reached the client without the window being opened again.
    EXPECT_EQ(shopInfo().getLeft(first), first.max_buy);
    EXPECT_EQ(game.text(page + "goodList/inner/item1/item1/name"), first.name);
}

TEST(Shop, AWeeklyOfferIsSoldOutUntilItsCountdownEnds) {
    TestGame game;
    const ShopRow& potion = goods(ShopTab::timeLimit, "三倍灵露");
    game.player.set(UPDATE_GOLD, 1000);
    auto buyAll = [&] {
        network().sendMsg(CS_SHOP_BUY{potion.id, potion.max_buy});
        game.run(0.6);
        // Gives the total in the bag, so a refused purchase leaves the number as it was.
        return Bag::getCntByItemTId(potion.item_id);
    };
    EXPECT_EQ(buyAll(), potion.max_buy);
    // Goes to one minute before the end that the client shows, to test its countdown against the
    // server's weekly reset.
    game.server.skip(shopInfo().getSecondsLeft(potion) - 60);
    game.run(1);
    EXPECT_EQ(shopInfo().getIsGray(potion), SoldOut::grey);
    // Still the first amount: the server refused the second purchase.
    EXPECT_EQ(buyAll(), potion.max_buy);
    // Passes the end of the countdown, when the counts of the week are forgotten.
    game.server.skip(60);
    game.run(1);
    EXPECT_EQ(shopInfo().getIsGray(potion), SoldOut::no);
    EXPECT_EQ(buyAll(), 2 * potion.max_buy);
}

// Prepares a player for each case so that an item is either still useful or just no longer so.
// Then it checks that three places agree: the client's list, the server's answer to a direct
// request and, for useless items, quick buy.
TEST(Shop, ItemsThatThePlayerNoLongerNeedsAreNeitherListedNorSold) {
    constexpr int fan = 31534001, fanIllusion = 3410201, inkCostume = 21010003;
    auto nothing = [](TestGame&) {};
    auto carry = [](int itemTId, int count) {
        return [=](TestGame& game) { server::giveItem(game.player, itemTId, count, BagSource::OTHER); };
    };
    auto fullOfExperience = [](TestGame& game) {
        game.player.setLevel(server::topLevel);
        game.player.gainExp(game.player.data.maxExp, 0);
    };
    auto serverCommand = [](const char* said) { return [=](TestGame& game) { game.server.command(said); }; };
    auto gainCards = [](int cards) {
        return [=](TestGame& game) { server::grant(game.player, {{26511001, cards}}, BagSource::OTHER); };
    };
    auto wear = [](int itemTId) {
        return [=](TestGame& game) { server::wearItem(game.player, itemTId, 0, BagSource::OTHER); };
    };
    // Puts on the first pieces of the array, so the number chooses which blueprints and fragments
    // are still useful: with 7 the last piece is missing, with 8 none is.
    auto wearOrange = [wear](int count) {  // some pieces are from the shop
        return [=](TestGame& game) {
            const int pieces[] = {9011003, 9010105, 9010104, 9044003, 9055003, 9066003, 9077003, 9088003};
            for (int piece : std::span(pieces).first(std::size_t(count))) wear(piece)(game);
        };
    };
    // Joins a guild and asks for the panel before the pills are carried, as their use depends on
    // the guild's beast.
    auto carryPills = [carry](int pills) {
        return [=](TestGame& game) {
            game.server.command("guild join");
            network().sendMsg(CS_GUILD_BOSSPANEL{});
            carry(7190006, pills)(game);
        };
    };
    auto learnAll = [](TestGame& game) {
        // Raises a skill until it has the level of the row; after the last row each skill has
        // reached the highest level listed for it.
        for (const SkillUpRow& row : conf::skill_up().rows()) {
            while (server::skillLevel(game.player, row.id) < row.level) server::raiseSkill(game.player, row.id);
        }
    };
    struct Case {
        const char* name;
        ShopTab tab;
        Call<void(TestGame&)> gain;
        bool isSold;
    };
    // Where a number sets the bound, two cases stand on either side of it: with 24 pieces of 神兵资质丹
    // the player can use one more, with 25 he can't.
    const Case cases[] = {
        {"称号·初出茅庐", ShopTab::bindGold, nothing, true},
        {"称号·初出茅庐", ShopTab::bindGold, [](TestGame& game) { server::giveTitle(game.player, 1); }, false},
        {"称号·初出茅庐", ShopTab::bindGold, carry(25518001, 1), false},
        {"称号·风头正劲", ShopTab::bindGold, carry(25518003, 1), true},  // a title for one day: another one is useful
        {"幻·折月扇", ShopTab::gold, nothing, true},
        {"幻·折月扇", ShopTab::gold, carry(fan, 1), false},
        {"幻·折月扇", ShopTab::gold,
         [=](TestGame& game) {
        carry(fan, 1)(game);
        network().sendMsg(CS_ACTIVE_ILLUSION{TYPE_SB, fanIllusion});
    }, false},
        {"墨染江山", ShopTab::gold, carry(inkCostume, 9), true},  // ten are useful: one to wear, nine for its stars
        {"墨染江山", ShopTab::gold, carry(inkCostume, 10), false},
        {"墨染礼盒", ShopTab::gold, carry(inkCostume, 10), false},  // the box has the same costume
        {"坐骑直升丹", ShopTab::gold, serverCommand("line TYPE_ZQ 1"), true},
        {"坐骑直升丹", ShopTab::gold, serverCommand("line TYPE_ZQ 999"), false},  // the mount is at its last step
        {"驭兽缰绳", ShopTab::gold, serverCommand("line TYPE_ZQ 999"), false},
        {"神兵资质丹", ShopTab::honor, carry(7130001, 24), true},
        {"神兵资质丹", ShopTab::honor, carry(7130001, 25), false},  // as many as the line ever takes
        {"修为丹", ShopTab::bindGold, [](TestGame& game) { game.player.setLevel(server::topLevel); }, true},
        {"修为丹", ShopTab::bindGold, fullOfExperience, false},
        {"三倍灵露", ShopTab::gold, fullOfExperience, false},
        {"神兽丹", ShopTab::gold, carryPills(66), true},  // the beast can still take 67
        {"神兽丹", ShopTab::gold, carryPills(67), false},
        {"乾坤袋", ShopTab::gold, [](TestGame& game) { server::enlargeBag(game.player, 90); }, true},
        {"乾坤袋", ShopTab::gold, [](TestGame& game) { server::enlargeBag(game.player, 100); }, false},
        {"兵刃图纸", ShopTab::gold, wear(9011002), true},
        {"兵刃图纸", ShopTab::gold, wear(9011003), false},  // the weapon is at its last step
        {"头冠图纸", ShopTab::gold, wear(9011003), true},   // a blueprint for another piece
        {"衣袍图纸", ShopTab::gold, wearOrange(3), false},  // the robe is at its last step
        {"戒指碎片", ShopTab::jungong, wearOrange(7), true},
        {"戒指碎片", ShopTab::jungong, wearOrange(8), false},
        {"熔火精金", ShopTab::jungong, wearOrange(8), false},  // the item contains a fragment
        {"踏云靴", ShopTab::fame, wear(9066001), true},
        {"踏云靴", ShopTab::fame, wear(9066002), false},  // the worn boots are as fine
        {"踏云靴", ShopTab::fame, carry(9010102, 1), false},
        {"武学心得", ShopTab::bindGold, carry(2518001, 151), true},
        // enough for a man's four skills; a woman's skills don't count
        {"武学心得", ShopTab::bindGold, carry(2518001, 152), false},
        {"内修秘卷", ShopTab::bindGold, learnAll, false},
        {"灵技残页", ShopTab::gold, learnAll, false},
        {"通脉丹", ShopTab::bindGold, carry(7534001, 17), true},
        {"通脉丹", ShopTab::bindGold, carry(7534001, 18), false},  // enough for each breakthrough of six arts
        {"幻灵玉", ShopTab::bindGold, carry(7534002, 239), true},
        {"幻灵玉", ShopTab::bindGold, carry(7534002, 240), false},  // enough for five stars of eight illusions
        {"赤风苍狼图鉴", ShopTab::exploration, gainCards(38), true},
        {"赤风苍狼图鉴", ShopTab::exploration, gainCards(39), false},  // enough for the card's eight levels
    };
    for (const Case& each : cases) {
        // Names repeat among the cases, so the index is added to tell which one failed.
        SCOPED_TRACE(each.name + std::to_string(&each - cases));
        TestGame game;
        const ShopRow& row = goods(each.tab, each.name);
        each.gain(game);
        // Enough of each currency used in the cases, so that a refusal can't come from the purse.
        game.player.set(UPDATE_GOLD, 5000);
        game.player.set(UPDATE_BIND_GOLD, 5000);
        game.player.set(UPDATE_HONOR, 5000);
        game.player.set(UPDATE_FAME, 5000);
        game.player.set(UPDATE_JUNGONG, 5000);
        server::giveItem(game.player, ITEM_EXPLORATION, 10, BagSource::OTHER);
        // Adds up the currencies and coupons, so that a payment shows whichever tab the case uses.
        auto money = [&player = game.player] {
            const PlayerData& own = player.data;
            return own.gold + own.bindGold + own.honor + own.fame + own.jungong +
                   server::countItem(player, ITEM_EXPLORATION);
        };
        game.run(1);
        EXPECT_EQ(shopInfo().getIsGray(row) == SoldOut::no, each.isSold);
        std::int64_t before = money();
        // Goes past the client's own checks, so this is the server's judgement.
        network().sendMsg(CS_SHOP_BUY{row.id, 1});
        game.run(0.6);
        EXPECT_EQ(money() < before, each.isSold);
        if (each.isSold) continue;
        EXPECT_THAT(game.said(), testing::Contains(lang(Item::textHasIt)));
        // Must open nothing, whether because the item is useless or because neither gold nor bound
        // gold buys it.
        Shop::quickBuy(row.item_id);
        EXPECT_FALSE(uiManager().isUIOpened(Screen::ShopQuickBuyUI));
    }
}

// A second copy of a title or illusion is useless, so the player wants to know before he pays.
TEST(Shop, TellsWhichTitlesAndIllusionsAreAlsoFree) {
    TestClient game;
    // Collects awards from dungeons, the seven days and VIP levels, each with the word that the
    // descriptions must contain.
    std::vector<std::pair<int, std::string>> gifts;  // an award, and what it is for
    for (const DupRow& dungeon : conf::duplicate().rows()) gifts.emplace_back(dungeon.first_award, dungeon.name);
    for (const SevenDaysRow& day : conf::seven_days().rows()) gifts.emplace_back(day.award, "七日登录");
    for (const VipRow& vip : conf::vip_data().rows())
        gifts.emplace_back(vip.once_award.front(), "VIP" + std::to_string(vip.id));
    int checkedRows = 0;
    for (const auto& [award, place] : gifts) {
        for (const Award& given : conf::awardsOf(award)) {
            const DressTipRow* look = conf::dress_tip().find(given.itemTId);
            // Of the awards only titles and illusions matter here; other goods are still useful a
            // second time.
            if (!look || (look->type != DressTipRow::title && look->type != DressTipRow::illusion)) continue;
            if (look->type == DressTipRow::title)
                EXPECT_THAT(conf::title().at(look->award).title_des, testing::HasSubstr(place));
            for (const ShopRow& row : conf::shop_data().rows()) {
                // An item can stand in several rows, and the description of each must name the
                // place.
                if (row.item_id != look->id) continue;
                EXPECT_THAT(row.desc, testing::HasSubstr(place));
                ++checkedRows;
            }
        }
    }
    // Guards against a test that passes because no row matched.
    EXPECT_GT(checkedRows, 0);
}

TEST(Shop, RepeatedTapsBuyATitleOnce) {
    // Without a delay the answer can arrive between the taps; with one, all four taps come before
    // it.
    for (double slow : {0.0, 1.0}) {
        TestGame game;
        const ShopRow& row = goods(ShopTab::bindGold, "称号·初出茅庐");
        game.player.set(UPDATE_BIND_GOLD, 5000);
        game.run(0.6);
        Shop::onbuy(ShopTab::bindGold, row.item_id);
        game.run(0.6);
        game.server.switches.slow = slow;
        game.hand.run("rush " + page + "right/btnBuy 4; wait 4");
        // One price is missing from the purse and one title is in the bag, however the taps and
        // answers overlapped.
        EXPECT_EQ(game.player.data.bindGold, 5000 - shopInfo().getPrice(row));
        EXPECT_EQ(server::countItem(game.player, row.item_id), 1);
    }
}

TEST(Shop, KnowsTheDaysAndTheTimeLeftOfSeasonalItems) {
    struct Case {
        int start, end, weekly, day;
        bool listed;
        int hoursLeft;
    };
    // The first case: on day 4 at 10:00, 14 hours are left of the day and three more days follow
    // until day 7 ends, so 14 + 72 = 86. It has a countdown although the season hasn't begun.
    const Case cases[] = {
        // the tests begin at 10:00
        {5, 7, 0, 4, false, 86}, {5, 7, 0, 5, true, 62},  {5, 7, 0, 7, true, 14},          {5, 7, 0, 8, false, 0},
        {0, 0, 0, 9, true, 0},   {0, 0, 1, 14, true, 14}, {0, 0, 1, 8, true, 6 * 24 + 14},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(&each - cases);
        TestGame game;
        // The game starts on day 1, so day 5 needs four days' advance.
        game.client.clock.advance((each.day - 1) * 86400);
        // A row made by hand is enough, as neither function looks it up in the table.
        ShopRow row{.category_id = ShopTab::timeLimit,
                    .start_open_day = each.start,
                    .end_open_day = each.end,
                    .reset_open_day = each.weekly};
        EXPECT_EQ(row.isInSeason(master().getOpenDays()), each.listed);
        // Allows two seconds for the time that passes while the game starts.
        EXPECT_NEAR(double(shopInfo().getSecondsLeft(row)), each.hoursLeft * 3600, 2);
    }
}

TEST(Shop, TheCountDialogProposesAllThatIsLeftAndCountsOnWhileHeld) {
    TestGame game;
    const ShopRow& row = goods(ShopTab::bindGold, "强化石");
    std::int64_t now = gameClock().getServerTime().seconds;
    game.receive(SC_SHOP_DISCOUNT{{{row.id, 3, now, now + 60}}});
    // Leaves exactly 30 to buy, and at the discounted price of 3 these cost 90.
    game.receive(SC_SHOP_BUY_INFO{1, {{row.id, row.max_buy - 30}}});
    uiManager().openUI(Screen::ShopBuyUI, row.id, ShopTab::bindGold);
    game.run(0.3);
    EXPECT_EQ(game.text("itemcount"), "30");
    EXPECT_EQ(game.text("total"), "90");
    game.hand.hold("dec", 1);  // takes away one at once, and ten per second after half a second
    int count = std::stoi(game.text("itemcount"));
    // One at once and about five in the second half of the second: 30 - 6 = 24, give or take one
    // for the timing.
    EXPECT_NEAR(count, 24, 1);
    game.hand.tap("buy");
    // Compares with the count that was read, as that may be one more or less than 24.
    EXPECT_EQ(game.sent<CS_SHOP_BUY>().at(0).count, count);
    game.run(0.3);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ShopBuyUI));
}

TEST(Shop, QuickBuyGoesOnAfterARecharge) {
    TestGame game;
    const ShopRow& ring = goods(ShopTab::gold, "同心戒");
    // Too little for the ring, so the first tap must lead to the offer to recharge.
    game.player.set(UPDATE_GOLD, 1);
    game.run(0.6);
    // Holds the listener, so it must live until the end of the test.
    Scope listening;
    int asked = 0;
    eventBus().listen<Event::BuyMarryRingForOther>(listening, [&](const auto&) { ++asked; });
    Shop::quickBuy({.itemTId = ring.item_id, .isRing = true});
    game.run(0.3);
    game.hand.tap("ShopQuickBuyUI/ui/buy");
    game.run(0.3);
    ASSERT_TRUE(uiManager().isUIOpened("TipsUI"));
    uiManager().closeUI("TipsUI");
    // Stands for the recharge and gives exactly the price. The panel is still open and must notice
    // the change, so that the same button now works.
    game.player.set(UPDATE_GOLD, ring.price);
    game.run(0.6);
    game.hand.tap("ShopQuickBuyUI/ui/buy");
    EXPECT_EQ(asked, 1);  // ChooseTargetUI buys the ring
    // With isRing the panel raises the event and leaves the request to its listener.
    EXPECT_EQ(game.sent<CS_SHOP_BUY>().size(), 0u);
}

TEST(Shop, APurchaseWithALostResponseIsReportedAfterTheReconnect) {
    ItemGame game;
    game.logIn();
    const ShopRow& ring = goods(ShopTab::gold, "同心戒");
    // Enough for two rings, so that the purse wouldn't stop a purchase repeated by mistake.
    game.player.set(UPDATE_GOLD, 2 * ring.price);
    game.run(0.6);
    Shop::quickBuy(ring.item_id);
    game.run(0.3);
    // The server still sells the ring, but its answer doesn't arrive.
    game.server.switches.silent = true;
    game.hand.tap("ShopQuickBuyUI/ui/buy");
    game.run(0.3);
    game.server.switches.silent = false;
    game.reconnect();
    // After the reconnect the panel has to close and the success has to be reported, although the
    // first answer was lost.
    EXPECT_TRUE(game.until([] { return !uiManager().isUIOpened("ShopQuickBuyUI"); }));
    EXPECT_THAT(game.said(), testing::Contains(testing::HasSubstr("成功购买")));
    // One, not two: the reconnect must not have bought the ring again.
    EXPECT_EQ(shopInfo().getBuyInfoById(ring.id), 1);
}

TEST(Shop, QuickBuyAsksForNoRealMoneyWhereGoldDoesNotPay) {
    TestGame game;
    // For such an item gold can't pay the rest, so a recharge wouldn't help the player.
    auto isForBoundGoldAlone = [](const ShopItem& item) { return !Shop::getPrice(item.row->item_id).gold; };
    auto items = shopInfo().getItemByTab(ShopTab::bindGold);
    auto* item = findIf(items, isForBoundGoldAlone);
    ASSERT_TRUE(item);
    game.player.set(UPDATE_BIND_GOLD, 0);
    // Lets the messages about the changed money pass, so that only the refusal is found below.
    game.run(3);
    Shop::quickBuy(item->row->item_id);
    game.run(0.3);
    game.hand.tap("ShopQuickBuyUI/ui/buy");
    game.run(0.3);
    EXPECT_EQ(game.said(), list(lang(shopPage(ShopTab::bindGold)->shopErr)));
    // The offer to recharge would show up as TipsUI.
    EXPECT_FALSE(uiManager().isUIOpened("TipsUI"));
}

TEST(Shop, QuickBuyAdvertisesAFlagWhileTheBagHoldsIt) {
    TestGame game;
    constexpr int flag = 24010001;
    int closedToo = 0;
    Shop::quickBuy({.itemTId = goods(ShopTab::gold, "强化石").item_id, .close2Func = [&] { ++closedToo; }});
    game.run(0.3);
    // The flag is in the new player's bag, so the panel offers its use beside the item that is
    // being bought.
    EXPECT_EQ(game.text("ShopQuickBuyUI/ui/panZhanqi/btnUse/labBtnName"), "使用");
    // Taken away on the server while the panel is open; the advertisement must follow the bag and
    // disappear.
    server::takeItem(game.player, flag, 1);
    game.run(0.8);
    EXPECT_FALSE(game.hand.find("ShopQuickBuyUI/ui/panZhanqi").isVisible());
    game.hand.tap("ShopQuickBuyUI/ui/close2");
    // The second close button must call close2Func exactly once and close the panel too.
    EXPECT_EQ(closedToo, 1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ShopQuickBuyUI));
}
