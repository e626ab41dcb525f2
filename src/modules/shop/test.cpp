#include "core/ui/Label.h"
#include "core/utils/Lang.h"
#include "modules/bag/Bag.h"
#include "modules/bag/BagServer.h"
#include "modules/item/ItemDefine.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "modules/shop/Shop.h"
#include "modules/shop/ShopInfo.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

static const std::string page = "ShopUI/page:shop/";

static std::string textOf(const TestGame& game, const std::string& path) {
    return dynamic_cast<Label&>(game.hand.find(path)).getString();
}
static ShopInfo& info() { return moduleInfo<ShopInfo>(); }

// Rows of the real shop, by tab and name.
static const ShopRow& goods(ShopTab tab, const std::string& name) {
    for (const ShopRow& row : conf::shop_data().rows()) if (row.category_id == tab && row.name == name) return row;
    fail("the shop has no " + name);
}

TEST(Shop, WhatYouBuyIsPaidForAndStillThereAfterANewLogin) {
    TempFolder folder;
    auto row = []() -> const ShopRow& { return goods(ShopTab::honor, "剑魄"); };
    {
        TestGame game(folder.path + "/players.db");
        game.player.set(UPDATE_HONOR, 1000);
        game.run(0.6);
        Shop::onbuy(ShopTab::gold);
        game.hand.tap("ShopUI/left/tabList/inner/item6");                   // browses to the honours
        game.hand.tap(page + "goodList/inner/item2/item1");                 // 剑魄, 120 each
        EXPECT_EQ(textOf(game, page + "right/univalence/name"), "剑魄");

        game.hand.tap(page + "right/quantity/count");                       // picks a count on the keypad
        game.hand.wait(0.3);
        game.hand.tap("NumKeyboardUI/keyboard/btnDel");
        game.hand.tap("NumKeyboardUI/keyboard/btn5");
        game.hand.tap("NumKeyboardUI/keyboard/btnOk");
        game.hand.wait(0.3);
        EXPECT_EQ(textOf(game, page + "right/total/totalNumber"), "600");
        game.hand.tap(page + "right/btnBuy");
        game.run(0.6);
        EXPECT_EQ(Bag::getCntByItemTId(row().item_id), 5);
        EXPECT_EQ(purse().amount("honor"), 400);
        EXPECT_EQ(info().getBuyInfoById(row().id), 5);
        EXPECT_THAT(game.said(), testing::Contains(testing::HasSubstr("×5")));
    }
    TestGame game(folder.path + "/players.db");
    EXPECT_EQ(Bag::getCntByItemTId(row().item_id), 5);
    EXPECT_EQ(purse().amount("honor"), 400);
    EXPECT_EQ(info().getBuyInfoById(row().id), 5);
}

TEST(Shop, TooLittleMoneyBuysNothing) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 0);
    game.player.set(UPDATE_HONOR, 7);
    game.run(3);                                        // the player is told of the change; that line goes
    Shop::onbuy(ShopTab::honor);
    game.hand.tap(page + "right/btnBuy");
    EXPECT_EQ(game.said(), list(lang(69914)));
    Shop::onbuy(ShopTab::gold);
    game.hand.tap(page + "right/btnBuy");
    game.run(0.3);
    EXPECT_TRUE(uiManager().isUIOpened("TipsUI"));      // offers to recharge
    EXPECT_EQ(game.sent<CS_SHOP_BUY>().size(), 0u);

    network().sendMsg(CS_SHOP_BUY{goods(ShopTab::gold, "还魂丹").id, 1});   // nor does the server sell on credit
    game.run(0.6);
    EXPECT_EQ(game.player.data.gold, 0);
    EXPECT_EQ(Bag::getCntByItemTId(18010001), 0);
}

TEST(Shop, QuickBuyTakesBoundGoldFirstAndGoldForTheRest) {
    TestGame game;
    const ShopRow& stone = goods(ShopTab::bindGold, "强化石");
    game.player.set(UPDATE_GOLD, 100);
    game.player.set(UPDATE_BIND_GOLD, 10);
    game.run(0.6);
    Shop::quickBuy(stone.item_id, 3);
    game.hand.wait(0.3);
    EXPECT_EQ(textOf(game, "ShopQuickBuyUI/ui/itemcount"), "3");
    game.hand.tap("ShopQuickBuyUI/ui/buy");
    game.run(0.6);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ShopQuickBuyUI));
    EXPECT_EQ(Bag::getCntByItemTId(stone.item_id), 3);
    EXPECT_EQ(game.player.data.bindGold, 0);
    EXPECT_EQ(game.player.data.gold, 110 - 3 * info().getPrice(stone));
}

TEST(Shop, LimitsAndDiscountsAreTheServers) {
    TestGame game;
    const ShopRow& forEver = goods(ShopTab::bindGold, "青衫落拓"), &daily = goods(ShopTab::bindGold, "双倍灵露");
    auto places = [&](const ShopRow& row) {
        std::vector<SoldOut> found;
        for (const ShopItem& item : info().getItemByTab(row.category_id)) {
            if (item.row == &row) found.push_back(item.isgray);
        }
        return found;
    };
    game.receive(SC_SHOP_BUY_INFO{1, {{forEver.id, forEver.max_buy}, {daily.id, daily.max_buy}}});
    EXPECT_EQ(places(forEver), std::vector<SoldOut>());                 // gone for good
    EXPECT_EQ(places(daily), list(SoldOut::grey));
    EXPECT_EQ(info().getItemByTab(ShopTab::bindGold).back().row, &daily);       // behind all that can be bought

    std::int64_t now = gameClock().getServerTime().seconds;
    game.receive(SC_SHOP_DISCOUNT{{{daily.id, 11, now - 5, now + 1}}});
    EXPECT_EQ(Shop::getPrice(daily.item_id).bindGoldDis, 11);
    game.run(1);
    EXPECT_EQ(info().getPrice(daily), 11);              // its last second counts
    game.run(1.1);
    EXPECT_EQ(info().getPrice(daily), daily.price);
    EXPECT_EQ(Shop::getPrice(daily.item_id).bindGoldDis, std::nullopt);

    network().sendMsg(CS_SHOP_BUY{forEver.id, 2});      // more than one is ever sold
    game.player.set(UPDATE_BIND_GOLD, 100000);
    game.run(0.2);
    EXPECT_EQ(Bag::getCntByItemTId(forEver.item_id), 0);
}

TEST(Shop, ClosedEntriesCloseTabsOrTheWholeShop) {
    TestGame game;
    auto close = [&](std::initializer_list<ClosedEntry> entries) {
        std::string numbers;
        for (ClosedEntry entry : entries) numbers += (numbers.empty() ? "" : ",") + std::to_string(entry);
        game.receive(SC_CLOSED_ENTRY{"{\"block_id\": [" + numbers + "]}"});
    };
    close({ENTRY_SHOP_HONOR});
    Shop::onbuy(ShopTab::honor);                        // still opens, but doesn't sell
    game.player.set(UPDATE_HONOR, 100000);
    game.run(3);
    game.hand.tap(page + "right/btnBuy");
    EXPECT_EQ(game.sent<CS_SHOP_BUY>().size(), 0u);
    EXPECT_EQ(game.said(), list(lang(70549)));
    uiManager().closeUI(Screen::ShopUI);
    close({ENTRY_SHOP});
    Shop::onbuy();
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ShopUI));
}
