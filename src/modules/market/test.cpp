/*
 * Plays the market from both sides: a client whose widgets are tapped or whose requests are sent
 * directly, and a server whose bots sell and buy. What a test does travels as a request to the
 * server, and the answer updates the client's kept MarketInfo, which the window shows and the
 * assertions read. Answers need game time, so a test has to run or wait before it looks at a
 * result. Some tests skip the server and hand made-up answers to a TestClient, to fix the order in
 * which pages arrive. Others start a second game on the same stored data, to check what survives a
 * stop.
 */
#include "config/EquipTables.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/ShopRow.h"
#include "core/scene/MainScene.h"
#include "core/ui/TableView.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/chat/mail/MailInfo.h"
#include "modules/item/Award.h"
#include "modules/item/Needed.h"
#include "modules/item/Tips.h"
#include "modules/market/Market.h"
#include "modules/market/MarketInfo.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/public/PublicDefine.h"
#include "protocol/RuneProtocol.h"
#include "tests/TestWorld.h"

#include <filesystem>
#include <gmock/gmock.h>

static const std::string page = "MarketWindowUI/page:page/";
static const std::string browser = page + "page:choose/", stall = page + "page:sell/";
constexpr int mountRune = 32010001, jade = 8020002;  // a purple rune; a blue stone for 10 to 50 gold

namespace {
// Given a file path instead of the default, a second MarketGame can start from what the first one
// stored, which the restart and kill tests rely on.
struct MarketGame : TestGame {
    explicit MarketGame(const std::string& file = ":memory:") : TestGame(file) {}

    // Refers into the server that the base class has already built, so it is valid as long as the
    // game itself.
    server::Player& seller = *server.bots().front();

    // Finds the item again by kind and binding, because giveUnit doesn't hand back an id. The
    // first match wins: if the owner already has an unbound stack of this kind, the id may be that
    // stack's. Bound ones, such as goods bought on the market, are passed over.
    std::int64_t giveUnbound(server::Player& owner, BagUnit unit) {  // returns its id in the bag
        unit.isBind = ITEM_NO_BING_KEY;
        EXPECT_TRUE(server::giveUnit(owner, unit, BagSource::OTHER));
        auto units = server::unitsOf(owner, BagType::BAG);
        return std::ranges::find_if(units, [&](const BagUnit& one) {
            return one.itemTId == unit.itemTId && one.isBind == ITEM_NO_BING_KEY;
        })->itemId;
    }
    // Asks the server anew at every call and gives the answer 0.3 seconds to arrive. The result
    // refers to the client's kept list, so a later answer changes it under the caller.
    const std::vector<SaleItem>& own() {
        network().sendMsg(CS_SALE_MYOWN{});
        run(0.3);
        return kept<MarketInfo>().mySaleItemList.value();
    }
    // Returns the client's kept list itself, not a copy. Tests that buy while they loop over it
    // copy it first, since a purchase changes the list.
    const std::vector<SaleItem>& search(CS_SALE_PAGE request) {
        network().sendMsg(request);
        run(0.3);
        return kept<MarketInfo>().saleItemList;
    }
};
}

TEST(Market, BotsAskNoMoreThanTheShopDoes) {
    TestClient game;
    for (const ShopRow& row : conf::shop_data().rows()) {
        if (row.category_id != ShopTab::gold) continue;
        // Half as much again as the market price is the most that is compared here: a market price
        // of 10 needs a shop price of at least 15.
        EXPECT_LE(conf::item_data().at(row.item_id).market_price * 3 / 2, row.price) << row.name;
    }
}

TEST(Market, BotsOfferNoEquipmentBeyondItsLastStep) {
    MarketGame game;
    constexpr int equipment = 1;
    for (const SaleItem& offer : game.search({.bigTag = equipment})) {
        EXPECT_TRUE(Item::getEquipUpgradeAttr(offer.itemTId, offer.step)) << offer.itemTId << ' ' << offer.step;
    }
    // Without this an empty answer would pass, as the loop above would check nothing.
    EXPECT_FALSE(kept<MarketInfo>().saleItemList.empty());
}

TEST(Market, APlayerPicksARuneComparesItWithHisAndBuysIt) {
    MarketGame game;
    game.player.setLevel(45);
    game.player.set(UPDATE_GOLD, 1000);
    std::int64_t worn = game.giveUnbound(game.player, {.itemTId = mountRune, .cnt = 1, .rune = {{ATK, 20, 60}}});
    // The rune has to be worn before the offer is tapped, so that there is something to compare:
    // the tap must open EquipCompareUI.
    network().sendMsg(CS_RUNE_PUT{worn});
    std::int64_t better = game.giveUnbound(game.seller, {.itemTId = mountRune, .cnt = 1, .rune = {{ATK, 50, 60}}});
    game.seller.ask(CS_SALE_ADDNEW{better, 1, 100});  // the lowest price allowed
    game.run(0.6);

    Market::openMarketWindowUI();
    game.hand.tap(page + "left/tagList/inner/item4");
    game.hand.wait(0.3);
    game.hand.tap(page + "right/kindList/inner/item1/kind2");
    game.hand.wait(0.5);
    game.hand.tap(browser + "btnChoose");
    game.hand.tap(browser + "btnGroup/group/btn5");  // purple ones
    game.hand.wait(0.5);
    EXPECT_EQ(game.text(browser + "list/inner/item1/content/name"), "破军符文");
    EXPECT_EQ(game.text(browser + "list/inner/item1/content/totalPrice"), "100");
    game.hand.tap(browser + "list/inner/item1");
    game.hand.wait(0.3);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::EquipCompareUI));
    // Copied before the purchase, because the kept total goes down by one with it.
    int offers = kept<MarketInfo>().totalNum;
    game.hand.tap("EquipCompareUI/otherEquip/foot/buy/btnBuy");
    game.run(0.6);
    EXPECT_EQ(game.player.data.gold, 900);
    // The worn rune has the same kind, so the value tells them apart: 50 is the bought one, 20 his
    // old one.
    const BagUnit* bought = Bag::getItemByItemTId(mountRune);
    ASSERT_TRUE(bought);
    EXPECT_EQ(bought->rune.at(0).value, 50);
    // What was bought can't be offered again, unlike an own offer that was taken back.
    EXPECT_FALSE(Bag::isItemCanBeSoldInMarket(bought->itemId));
    EXPECT_EQ(kept<MarketInfo>().totalNum, offers - 1);
    EXPECT_THAT(game.said(), testing::Contains(lang(132047)));
}

// The first press goes one level up, from the offers to the kinds, and the second one closes the
// window.
TEST(Market, TheBackKeyLeadsFromTheOffersToTheKinds) {
    MarketGame game;
    Market::openMarketWindowUI();
    game.hand.tap(page + "right/kindList/inner/item1/kind2");
    game.hand.wait(0.5);
    ASSERT_TRUE(game.hand.find(browser + "list").isShown());
    game.hand.run("key back");
    game.hand.wait(0.5);
    EXPECT_TRUE(game.hand.find(page + "right/kindList").isShown());
    game.hand.run("key back");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::MarketWindowUI));
}

TEST(Market, APlayerSellsAStoneForHisPriceAndTakesAnotherOfferBack) {
    MarketGame game;
    game.giveUnbound(game.player, {.itemTId = jade, .cnt = 5});
    game.run(0.6);
    Market::openMarketWindowUI();
    game.hand.tap(page + "left/btnSell");
    game.hand.wait(0.5);
    // Offers the given number of stones at 12 gold each through the dialog. The dialog starts at
    // one piece, so the plus button is tapped one time fewer than there are pieces.
    auto offer = [&](int pieces) {
        game.hand.tap(stall + "right/lvItems1/inner/item1/item1");
        game.hand.wait(0.3);
        for (int more = 1; more < pieces; ++more) game.hand.tap("MarketSellOperateUI/btnAdd");
        game.hand.tap("MarketSellOperateUI/unitPriceInput");
        game.hand.wait(0.3);
        // Two deletions empty the price field before 1 and 2 are typed. A digit left over would
        // show in the total below, which must be 24 for two pieces.
        for (const char* key : {"btnDel", "btnDel", "btn1", "btn2", "btnOk"})
            game.hand.tap("NumKeyboardUI/keyboard/" + std::string(key));
        game.hand.wait(0.3);
        EXPECT_EQ(game.text("MarketSellOperateUI/lblTotalNumber"), std::to_string(12 * pieces));
        // The answer is held back so that the second tap comes while the first request is still
        // open. The two taps must make one offer, or the count of 2/10 below would be higher.
        game.server.switches.slow = 0.3;
        for (int tap = 0; tap < 2; ++tap) game.hand.tap("MarketSellOperateUI/btnSell");
        game.server.switches.slow = 0;
        game.run(0.6);
        EXPECT_FALSE(uiManager().isUIOpened(Screen::MarketSellOperateUI));
    };
    offer(2);
    offer(3);
    EXPECT_EQ(Bag::getCntByItemTId(jade), 0);
    EXPECT_EQ(game.text(stall + "onOffer/saleCount"), "寄售：2/10");

    game.hand.tap(stall + "onOffer/onOfferList/inner/item1");
    game.hand.wait(0.3);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ItemTipUI));
    game.server.command("customer");  // a bot buys the offer that the player is looking at
    game.run(0.6);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ItemTipUI));
    EXPECT_EQ(game.text(stall + "onOffer/saleCount"), "寄售：1/10");
    // Read after the sale and before the mail is taken: the proceeds wait in a mail and reach the
    // purse when it is received.
    std::int64_t gold = game.player.data.gold;
    network().sendMsg(CS_MAIL_RECEIVE{});
    game.run(0.6);
    // A fifth of 24 is 4.8, so 4 is kept back and 20 arrives.
    EXPECT_EQ(game.player.data.gold, gold + 24 - 4);  // the fee is a fifth, rounded down
    // Receiving the mail brings up the award window, which is closed before the list is tapped
    // again.
    uiManager().closeUI(Screen::ShowAwardUI);

    game.hand.tap(stall + "onOffer/onOfferList/inner/item1");
    game.hand.wait(0.3);
    // For the player's own offer the same button takes it back: the three stones return, cost
    // nothing and can be offered again.
    game.hand.tap("ItemTipUI/ui/foot/buy/btnBuy");
    game.run(0.6);
    EXPECT_EQ(Bag::getCntByItemTId(jade), 3);
    EXPECT_EQ(game.text(stall + "onOffer/saleCount"), "寄售：0/10");
    EXPECT_TRUE(Bag::isItemCanBeSoldInMarket(Bag::getItemByItemTId(jade)->itemId));
}

TEST(Market, ALateAnswerLeavesTheNextItemsDialogOpen) {
    MarketGame game;
    std::int64_t stones = game.giveUnbound(game.player, {.itemTId = jade, .cnt = 5});
    std::int64_t rune = game.giveUnbound(game.player, {.itemTId = mountRune, .cnt = 1, .rune = {{ATK, 20, 60}}});
    game.run(0.6);
    uiManager().openUI(Screen::MarketSellOperateUI, stones);
    game.run(0.5);
    // With a delay of one second the answer about the stones comes after their dialog was closed
    // and the rune's was opened. The message must still appear, but the answer must not close a
    // dialog that belongs to another item.
    game.server.switches.slow = 1;
    game.hand.tap("MarketSellOperateUI/btnSell");
    uiManager().closeUI(Screen::MarketSellOperateUI);
    uiManager().openUI(Screen::MarketSellOperateUI, rune);
    game.run(2);
    EXPECT_THAT(game.said(), testing::Contains(lang(132049)));
    EXPECT_TRUE(uiManager().isUIOpened(Screen::MarketSellOperateUI));
}

TEST(Market, ANewOfferIsListedBeforeABotBuysIt) {
    MarketGame game;
    std::int64_t stones = game.giveUnbound(game.player, {.itemTId = jade, .cnt = 2});
    game.server.lively = true;
    game.run(58);  // the first bot buys after a minute
    // Two stones for 20 is 10 each, the lowest price, so that a bot will want them.
    network().sendMsg(CS_SALE_ADDNEW{stones, 2, 20});
    game.run(5);
    // 58 and 5 seconds make 63, so the first bot's turn has passed and the new offer must still be
    // there.
    EXPECT_EQ(game.own().size(), 1);
    // The buyer may come at any of the next turns, so the loop looks once a minute and gives up
    // after 15.
    for (int minute = 0; minute < 15 && !game.own().empty(); ++minute) game.run(60);
    EXPECT_TRUE(game.own().empty());
}

TEST(Market, BotsAlsoBuyWhileTheSellerIsOffline) {
    TestWorld game;
    game.logIn();
    ASSERT_TRUE(
        server::giveUnit(game.player, {.itemTId = jade, .cnt = 8, .isBind = ITEM_NO_BING_KEY}, BagSource::OTHER));
    std::int64_t stones = server::unitsOf(game.player, BagType::BAG).back().itemId;
    // At the last price nobody buys.
    for (int price : {10, 12, 14, 50}) network().sendMsg(CS_SALE_ADDNEW{stones, 2, 2 * price});
    game.run(1);
    // Logs out, moves the server's clock on and logs in again, then counts the offers left. The
    // bots are lively during the login alone, so whatever they buy belongs to the time away and
    // not to the time spent asking for the list.
    auto leftAfter = [&](int seconds) {
        game.returnToTitle();
        game.run(0.5);
        game.server.skip(seconds);
        game.server.lively = true;
        game.logIn();
        game.server.lively = false;
        network().sendMsg(CS_SALE_MYOWN{});
        game.run(0.3);
        return kept<MarketInfo>().mySaleItemList.value().size();
    };
    EXPECT_EQ(leftAfter(60), 4u);
    // The offer at 50 each is left, and stays listed although its time is over.
    EXPECT_EQ(leftAfter(3 * 86400), 1u);  // the others were bought before they expired
    // The mails hold the prices less a fifth, rounded down: 20 - 4 = 16, 24 - 4 = 20 and 28 - 5 =
    // 23.
    EXPECT_THAT(game.mailed(50139005),
                testing::UnorderedElementsAre(Awards{{GOLD_TID, 16}}, Awards{{GOLD_TID, 20}}, Awards{{GOLD_TID, 23}}));
}

static void browseOffers(TestGame& game) {
    Market::openMarketWindowUI();
    game.hand.tap(page + "left/tagList/inner/item3");
    game.hand.wait(0.3);
    game.hand.tap(page + "right/kindList/inner/item1/kind1");
    game.hand.wait(1);
}

TEST(Market, TapsAfterAPurchaseBuyNothingElse) {
    // Both paces are tried with a prompt and a slow answer, so that taps fall before the answer as
    // well as after it.
    for (double apart : {0.3, 0.5}) {
        for (double slow : {0.0, 0.4}) {
            MarketGame game;
            game.player.set(UPDATE_GOLD, 100000);
            browseOffers(game);
            std::int64_t price = kept<MarketInfo>().saleItemList.at(0).totalPrice;
            game.hand.tap(browser + "list/inner/item1");
            game.hand.wait(1);
            game.server.switches.slow = slow;
            // The place is noted while the button exists. Later taps go to the bare coordinates,
            // wherever the tip has gone, and so hit whatever lies there by then.
            Vec2 at = game.hand.place("ItemTipUI/ui/foot/buy/btnBuy");
            for (int tap = 0; tap < 5; ++tap) {
                game.hand.rush(std::to_string(at.x) + "," + std::to_string(at.y));
                game.hand.wait(apart - 0.25);
            }
            game.run(2);
            // Exactly one price may be missing, however many of the five taps reached something.
            EXPECT_EQ(game.player.data.gold, 100000 - price) << apart << " " << slow;
        }
    }
}

TEST(Market, ABuyerWhoIsTooLateIsToldAndNothingFliesToHisBag) {
    TestHud game;
    game.player.set(UPDATE_GOLD, 100000);
    browseOffers(game);
    game.hand.tap(browser + "list/inner/item1");
    game.hand.wait(1);
    // Every bot tries, because one of them may own the offer and can't buy it himself. The client
    // isn't run in between, so its tip still shows the offer as available.
    for (server::Player* faster : game.server.bots()) {
        faster->data.gold = 100000;
        faster->ask(CS_SALE_BUY{kept<MarketInfo>().saleItemList.front().saleId});
    }
    game.hand.tap("ItemTipUI/ui/foot/buy/btnBuy");
    game.run(0.3);
    EXPECT_TRUE(game.hasSaid(SALE_IS_GONE));
    EXPECT_FALSE(mainScene().getChild("_bagIcon"));
    EXPECT_EQ(game.player.data.gold, 100000);
}

TEST(Market, ARepeatedRequestIsPaidAndDeliveredOnce) {
    MarketGame game;
    std::int64_t stones = game.giveUnbound(game.seller, {.itemTId = jade, .cnt = 9});
    game.seller.ask(CS_SALE_ADDNEW{stones, 4, 40});
    std::vector<SaleItem> found = game.search({.bigTag = 3, .subTag = 2});
    // Bots have offers of the same kind, so the right one is found by its owner.
    auto* offer = findIn(found, game.seller.id, &SaleItem::ownerId);
    ASSERT_TRUE(offer);

    // One gold short of the price of 40: nothing may be delivered.
    game.player.set(UPDATE_GOLD, 39);
    Market::reqSaleBuy(offer->saleId);
    game.run(0.3);
    EXPECT_EQ(Bag::getCntByItemTId(jade), 0);
    game.player.set(UPDATE_GOLD, 100);
    // All three requests go out before an answer can arrive. One is paid, 100 - 40 = 60, and four
    // stones come instead of twelve.
    for (int tap = 0; tap < 3; ++tap) Market::reqSaleBuy(offer->saleId);
    game.run(0.3);
    EXPECT_EQ(Bag::getCntByItemTId(jade), 4);
    EXPECT_EQ(game.player.data.gold, 60);

    std::int64_t own = game.giveUnbound(game.player, {.itemTId = jade, .cnt = 3});
    // The first request takes the whole stack of three, which leaves nothing for the repeats to
    // sell.
    for (int tap = 0; tap < 3; ++tap) network().sendMsg(CS_SALE_ADDNEW{own, 3, 60});
    std::int64_t saleId = game.own().at(0).saleId;
    EXPECT_EQ(game.own().size(), 1u);
    // Refused, since the gold is still 60 at the end. The three requests to take the offer back
    // return its stones once: 4 + 3 = 7.
    Market::reqSaleBuy(saleId);  // the player's own offer
    for (int tap = 0; tap < 3; ++tap) Market::reqSaleCancel(saleId);
    game.run(0.3);
    EXPECT_EQ(Bag::getCntByItemTId(jade), 7);
    EXPECT_EQ(game.player.data.gold, 60);
}

TEST(Market, AFullBagNeitherBuysNorTakesBack) {
    MarketGame game;
    std::int64_t stones = game.giveUnbound(game.seller, {.itemTId = jade, .cnt = 1});
    game.seller.ask(CS_SALE_ADDNEW{stones, 1, 10});
    std::int64_t own = game.giveUnbound(game.player, {.itemTId = jade, .cnt = 3});
    // The offer has to be made before the bag is filled, as it frees the place that its stones
    // would need on return.
    network().sendMsg(CS_SALE_ADDNEW{own, 3, 60});
    std::int64_t saleId = game.own().at(0).saleId;
    // Gives runes until the server refuses one, which is how the test knows that the bag is full,
    // whatever its size.
    while (server::giveUnit(game.player, {.itemTId = mountRune, .cnt = 1}, BagSource::OTHER)) {}
    game.player.set(UPDATE_GOLD, 100);
    for (const SaleItem& offer : std::vector(game.search({.bigTag = 3, .subTag = 2}))) Market::reqSaleBuy(offer.saleId);
    Market::reqSaleCancel(saleId);
    game.run(0.3);
    EXPECT_EQ(game.player.data.gold, 100);
    EXPECT_EQ(game.own().size(), 1u);
}

TEST(Market, ItemsThatThePlayerCantUseAreNotSoldToHim) {
    constexpr int reins = 7122001;       // material for the mount's steps
    constexpr int growthPill = 7220001;  // a mount takes 12 in all
    constexpr int textTooMany = 50139030;
    MarketGame game;
    // Puts up a new offer, tries to buy it and returns what was paid, 0 if refused. The purse is
    // set to 1000 each time, so calls don't depend on each other's gold, though what was bought
    // stays with the player.
    auto cost = [&](int itemTId, int count, int price) {
        game.player.set(UPDATE_GOLD, 1000);
        std::int64_t own = game.giveUnbound(game.seller, {.itemTId = itemTId, .cnt = count});
        game.seller.ask(CS_SALE_ADDNEW{own, count, price});
        std::vector<SaleItem> found = game.search({.bigTag = 2, .subTag = conf::item_data().at(itemTId).s_tab});
        // The highest id is the newest offer. Refused offers of earlier calls are still listed and
        // would otherwise be mistaken for it.
        Market::reqSaleBuy(std::ranges::max(found, {}, &SaleItem::saleId).saleId);
        game.run(0.3);
        return 1000 - game.player.data.gold;
    };
    EXPECT_EQ(cost(reins, 2, 20), 20);
    game.server.command("line TYPE_ZQ 999");  // the mount is at its last step
    EXPECT_EQ(cost(reins, 2, 20), 0);
    EXPECT_EQ(game.said().back(), lang(Item::textHasIt));

    // The five pills count towards the 12 although the test never uses them. That leaves 7, so a
    // pile of 8 is refused and one of 7 is accepted.
    EXPECT_EQ(cost(growthPill, 5, 200), 200);
    EXPECT_EQ(cost(growthPill, 8, 320), 0);
    EXPECT_EQ(game.said().back(), lang(textTooMany));
    EXPECT_EQ(cost(growthPill, 7, 280), 280);
}

TEST(Market, EachPileOfPillsHasABuyer) {
    MarketGame game;
    const ItemRow& pill = conf::item_data().at(7290001);  // the guardian spirit takes 6 in all, other lines 12
    // The bots' stock changes from day to day, so thirty days are looked at rather than one.
    for (int day = 0; day < 30; ++day) {
        for (const SaleItem& offer : game.search({.bigTag = pill.l_tab, .subTag = pill.s_tab}))
            EXPECT_GE(Item::stillNeeded(offer.itemTId).value_or(offer.count), offer.count) << offer.itemTId;
        game.server.skip(86400);
    }
}

TEST(Market, AcceptsOnlyTradableItemsAtAPriceWithinTheLimits) {
    MarketGame game;
    std::int64_t stones = game.giveUnbound(game.player, {.itemTId = jade, .cnt = 20});
    ASSERT_TRUE(server::giveItem(game.player, jade, 5, BagSource::SHOP_BUY));  // a separate stack, bound
    std::int64_t bound = server::unitsOf(game.player, BagType::BAG).back().itemId;
    // Each entry is an id, a count and the price of the whole pile. In order: a bound stack, more
    // than the 20 he has, none, a negative count, 9 below the minimum of 10, 51 above the maximum
    // of 50, 25 which two pieces can't share evenly, and an id that is not in his bag.
    const CS_SALE_ADDNEW refused[] = {
        {bound, 1, 20}, {stones, 21, 420}, {stones, 0, 0},  {stones, -1, -20},
        {stones, 1, 9}, {stones, 1, 51},   {stones, 2, 25}, {999999, 1, 20},
    };
    for (const CS_SALE_ADDNEW& request : refused) network().sendMsg(request);
    EXPECT_TRUE(game.own().empty());
    // The prices run from 50 down to 39, all within the limits, so that nothing but the limit of
    // ten offers can refuse the last two.
    for (int number = 0; number < 12; ++number) network().sendMsg(CS_SALE_ADDNEW{stones, 1, 50 - number});
    EXPECT_EQ(game.own().size(), 10u);
    game.run(0.3);
    // 20 - 10 unbound stones and the 5 bound ones; refused requests must not take any.
    EXPECT_EQ(Bag::getCntByItemTId(jade), 15);
}

TEST(Market, AllTradableItemsHaveAPriceAndACategory) {
    TestClient game;
    for (const ItemRow& item : conf::item_data().rows()) {
        // A zero here marks an item that can't be traded, which needs neither a price nor a
        // category.
        if (item.l_tab == 0) continue;
        EXPECT_TRUE(getConfigByBigTagAndSubTag(item.l_tab, item.s_tab)) << item.name;
        EXPECT_TRUE(item.market_price > 0 && item.market_price_max >= item.market_price) << item.name;
    }
}

TEST(Market, OffersSurviveARestartAndStayUntilTheOwnerTakesThemBack) {
    // Declared outside the inner block, so the folder outlives the first game and the second one
    // finds its data.
    TempFolder folder;
    {
        MarketGame game(folder.path + "/players.db");
        std::int64_t rune = game.giveUnbound(game.player, {.itemTId = mountRune, .cnt = 1, .rune = {{ATK, 33, 60}}});
        network().sendMsg(CS_SALE_ADDNEW{rune, 1, 120});
        game.player.set(UPDATE_GOLD, 100);
        std::int64_t stones = game.giveUnbound(game.seller, {.itemTId = jade, .cnt = 4});
        game.seller.ask(CS_SALE_ADDNEW{stones, 4, 40});
        game.search({.bigTag = 3, .subTag = 2});
        for (const SaleItem& offer : std::vector(kept<MarketInfo>().saleItemList)) {
            if (offer.ownerId == game.seller.id) Market::reqSaleBuy(offer.saleId);
        }
        game.run(0.1);
    }
    MarketGame game(folder.path + "/players.db");
    // The rune is on offer and must not be in the bag as well after the restart.
    EXPECT_EQ(Bag::getItemByItemTId(mountRune), nullptr);
    EXPECT_EQ(Bag::getCntByItemTId(jade), 4);
    EXPECT_EQ(game.player.data.gold, 60);
    // Three days are enough for the offer to expire. It stays in the owner's list all the same and
    // can still be taken back.
    game.server.skip(3 * 86400);
    std::int64_t saleId = game.own().at(0).saleId;
    game.server.command("customer");  // nobody buys what has expired
    Market::reqSaleCancel(saleId);
    game.run(0.3);
    ASSERT_TRUE(Bag::getItemByItemTId(mountRune));
    // The rolled value has to survive storage, the market and the way back, not just the kind of
    // item.
    EXPECT_EQ(Bag::getItemByItemTId(mountRune)->rune.at(0).value, 33);
}

namespace {
// Covers the places a sale can move gold or stones to. Whole records are compared, so something
// lost or doubled on the way shows up as a wrong field.
struct Wealth {
    std::int64_t gold = 0, stones = 0;   // on the player
    std::int64_t offered = 0, owed = 0;  // stones on offer; gold in unclaimed mails
    bool canBuy = true;                  // the seller's offer is still there
    RECORD(gold, stones, offered, owed, canBuy)
};
}

// Takes the purse and the bag from the server and asks for offers and mails as a client would.
// Awards are added up by count without regard to their kind, which is right as long as the mails
// hold nothing but gold. Mails already taken don't count, since their gold is in the purse.
static Wealth wealthIn(MarketGame& game, std::int64_t sellersOffer) {
    Wealth has{game.player.data.gold, server::countItem(game.player, jade)};
    for (const SaleItem& offer : game.own()) has.offered += offer.count;
    has.canBuy = std::ranges::count(game.search({.bigTag = 3, .subTag = 2}), sellersOffer, &SaleItem::saleId) == 1;
    network().sendMsg(CS_MAIL_LIST{});
    game.run(0.3);
    for (const MailVo& mail : kept<MailInfo>().getMailList()) {
        for (const Award& award : mail.awardList) has.owed += mail.awaitsTaking() ? award.cnt : 0;
    }
    return has;
}

// A killed server starts again with what the disk holds at that moment. A sale must be stored completely or not at all,
// and before the player is told of it.
TEST(Market, AfterAKillAtAnyMomentGoldAndGoodsAddUp) {
    // One action, the sign by which the client knows that it is done, and the wealth that must
    // result.
    struct Step {
        std::function<void()> act;
        std::function<bool()> isTold;
        Wealth after;
    };
    // A copy of the disk at one moment, with the wealth on either side of the running step and
    // whether the player had been told by then.
    struct Kill {
        std::unique_ptr<TempFolder> disk;
        Wealth before, after;
        bool isTold;
    };
    TempFolder folder;
    std::vector<Kill> kills;
    std::int64_t sellersOffer = 0;
    {
        MarketGame game(folder / "players.db");
        game.player.set(UPDATE_GOLD, 100);
        std::int64_t stones = game.giveUnbound(game.player, {.itemTId = jade, .cnt = 5});
        game.seller.ask(CS_SALE_ADDNEW{game.giveUnbound(game.seller, {.itemTId = jade, .cnt = 4}), 4, 40});
        for (const SaleItem& offer : game.search({.bigTag = 3, .subTag = 2})) {
            // The seller may have older offers of this kind, so the highest id picks the one just
            // made.
            if (offer.ownerId == game.seller.id) sellersOffer = std::max(sellersOffer, offer.saleId);
        }
        // Called for its effect: it loads the list that takeBack and isSold read later.
        game.own();
        // Looks the id up at each call, because the step is used twice and the stack may have
        // another id after it was taken back.
        auto offer = [&] { network().sendMsg(CS_SALE_ADDNEW{Bag::getItemByItemTId(jade)->itemId, 3, 36}); };
        auto holds = [](int count) { return [count] { return Bag::getCntByItemTId(jade) == count; }; };
        auto owns = [](int gold) { return [gold] { return master().attributes().gold == gold; }; };
        auto takeBack = [] { Market::reqSaleCancel(kept<MarketInfo>().mySaleItemList->at(0).saleId); };
        auto isSold = [] { return kept<MarketInfo>().mySaleItemList->empty(); };
        // Each record is gold, stones, offered, owed. Three of five stones go on offer for 36;
        // once sold, 36 - 7 = 29 is owed, and taking the mail makes 129. Buying the seller's four
        // stones for 40 leaves 89 gold and 2 + 4 = 6 stones, and his offer is gone.
        const Step steps[] = {
            {offer, holds(2), {100, 2, 3, 0}},
            {takeBack, holds(5), {100, 5, 0, 0}},
            {offer, holds(2), {100, 2, 3, 0}},
            {[&] { game.server.commit([&] { game.server.command("customer"); }); }, isSold, {100, 2, 0, 29}},
            {[] { network().sendMsg(CS_MAIL_RECEIVE{}); }, owns(129), {129, 2, 0, 0}},
            {[&] { Market::reqSaleBuy(sellersOffer); }, owns(89), {89, 6, 0, 0, false}},
        };
        ASSERT_EQ(Bag::getItemByItemTId(jade)->itemId, stones);
        Wealth before{100, 5, 0, 0};
        for (const Step& step : steps) {
            step.act();
            bool wasTold = false;
            // Thirty frames give each step one second to be finished.
            for (int frame = 0; frame < 30; ++frame) {
                bool isTold = step.isTold();
                constexpr int frameAtServer = 1;
                // Copies the disk one frame after the action and whenever the client's view
                // changes, before the game runs on. In frame 1 the exchange is skipped, so a
                // change first seen there is copied again in frame 2.
                if (frame == frameAtServer || std::exchange(wasTold, isTold) != isTold) {
                    kills.push_back({std::make_unique<TempFolder>(), before, step.after, isTold});
                    std::filesystem::copy(folder.path, kills.back().disk->path,
                                          std::filesystem::copy_options::recursive);
                }
                game.run(1.0 / 30);
            }
            ASSERT_TRUE(step.isTold()) << &step - steps;
            before = step.after;
        }
    }
    for (const Kill& kill : kills) {
        MarketGame again(*kill.disk / "players.db");
        Wealth has = wealthIn(again, sellersOffer);
        // Once the player was told, the step must be on the disk in full. Before that, the old
        // state is allowed too, but nothing between: during a take-back {100, 2, 3, 0} or {100, 5,
        // 0, 0} passes, while {100, 5, 3, 0} would mean doubled stones.
        if (kill.isTold || has != kill.before) EXPECT_EQ(has, kill.after) << &kill - kills.data();
    }
}

TEST(Market, UnclaimedGoldIsPaidWhenItsMailExpires) {
    MarketGame game;
    game.player.set(UPDATE_GOLD, 100);
    network().sendMsg(CS_SALE_ADDNEW{game.giveUnbound(game.player, {.itemTId = jade, .cnt = 3}), 3, 36});
    game.run(0.3);
    game.server.command("customer");
    game.server.skip(mailLifetime);
    // The mail is never received by request; asking for the list after its time is up is enough.
    // The second request must not pay again: 100 + 36 - 7 = 129.
    for (int twice = 0; twice < 2; ++twice) network().sendMsg(CS_MAIL_LIST{});
    game.run(0.3);
    EXPECT_EQ(game.player.data.gold, 100 + 36 - 7);
}

TEST(Market, AReconnectAsksForTheOffersAgainAndLeavesTheListWhereItWas) {
    TestWorld game;
    game.logIn();
    game.run(1);
    Market::openMarketWindowUI();
    game.hand.tap(page + "left/tagList/inner/item2");
    game.hand.wait(0.3);
    game.hand.tap(page + "right/kindList/inner/item1/kind2");
    game.hand.wait(0.5);
    int offers = kept<MarketInfo>().totalNum;
    // A page has 20 offers, so more than that are needed for scrolling to load a second one.
    ASSERT_GT(offers, 20);
    for (int pull = 0; pull < 8; ++pull) game.hand.drag("700,200", "700,520");
    game.run(0.5);
    game.reconnect();
    game.run(2);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::MarketWindowUI));
    EXPECT_EQ(kept<MarketInfo>().totalNum, offers);
    // All pages that had been loaded must be back, not just the first.
    EXPECT_EQ(std::ssize(kept<MarketInfo>().saleItemList), offers);
    EXPECT_TRUE(dynamic_cast<TableView&>(game.hand.find(browser + "list")).getItemByIndex(offers));

    // Ids grow with time, so a higher first id after a day shows that the open window has fetched
    // the new stock.
    std::int64_t yesterdays = kept<MarketInfo>().saleItemList.front().saleId;
    game.server.skip(86400);
    game.run(3);
    EXPECT_GT(kept<MarketInfo>().saleItemList.front().saleId, yesterdays);
}

TEST(Market, ItemsGainedDuringADisconnectCanBeOffered) {
    TestWorld game;
    game.logIn();
    game.run(1);
    Market::openMarketWindowUI();
    game.hand.tap(page + "left/btnSell");
    game.hand.wait(0.5);
    // The stones arrive while no connection exists, so the client can learn of them only from what
    // it gets when it is back.
    game.server.dropAll();
    server::giveUnit(game.player, {.itemTId = jade, .cnt = 3, .isBind = ITEM_NO_BING_KEY}, BagSource::OTHER);
    game.run(8);
    game.hand.tap(stall + "right/lvItems1/inner/item1/item1");
    game.hand.wait(0.3);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::MarketSellOperateUI));

    for (int more = 1; more < 3; ++more) game.hand.tap("MarketSellOperateUI/btnAdd");
    // The offer reaches the server but its answer is lost. After the reconnect the client must see
    // from the empty bag that the sale went through, and close the dialog.
    game.server.switches.silent = true;
    game.hand.tap("MarketSellOperateUI/btnSell");
    game.run(0.3);
    game.server.switches.silent = false;
    game.reconnect();
    game.run(10);
    EXPECT_EQ(Bag::getCntByItemTId(jade), 0);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::MarketSellOperateUI))
        << "what has gone to the market isn't his to sell";
}

TEST(Market, MoreOffersComeAsThePlayerScrolls) {
    MarketGame game;
    Market::openMarketWindowUI();
    game.hand.tap(page + "left/tagList/inner/item2");
    game.hand.wait(0.3);
    game.hand.tap(page + "right/kindList/inner/item1/kind2");
    game.hand.wait(0.5);
    MarketInfo& info = kept<MarketInfo>();
    ASSERT_GT(info.totalNum, 20);
    ASSERT_EQ(info.saleItemList.size(), 20u);
    int offers = info.totalNum;
    game.player.set(UPDATE_GOLD, 100000);
    Market::reqSaleBuy(info.saleItemList[4].saleId);  // so the 21st is the 20th now
    game.run(0.3);
    for (int pull = 0; pull < 8; ++pull) game.hand.drag("700,200", "700,520");
    game.run(0.5);
    EXPECT_EQ(info.totalNum, offers - 1);
    EXPECT_EQ(std::ssize(info.saleItemList), info.totalNum);
    // Rows count from 1, so the index equal to the total is the last row. Its price is compared
    // with the last offer in the list to show that rows and data haven't shifted against each
    // other.
    DisplayObject* last = dynamic_cast<TableView&>(game.hand.find(browser + "list")).getItemByIndex(info.totalNum);
    ASSERT_TRUE(last);
    auto& price = *static_cast<Control&>(*last).find<Label>("content/totalPrice");
    EXPECT_EQ(price.getString(), std::to_string(info.saleItemList.back().totalPrice));
}

TEST(Market, AnOfferThatMovesToAnEarlierPageWhileALaterOneLoadsIsStillListed) {
    TestClient game;
    MarketInfo& info = kept<MarketInfo>();
    std::vector<std::int64_t> offers{1, 2, 3, 4, 5, 6};
    // Page n starts at index 2n - 2 of what is on offer at that moment, so page 2 holds indices 2
    // and 3. The bounds check shortens the last page when offers are gone.
    auto loadPage = [&](int number) {  // of two offers
        SC_SALE_ITEMLIST page{.totalPage = 3, .page = number, .totalNum = 6};
        for (std::size_t i = 0; i < 2 && std::size_t(number * 2 - 2) + i < offers.size(); ++i)
            page.list.push_back({.saleId = offers[std::size_t(number * 2 - 2) + i], .itemTId = jade, .count = 1});
        game.receive(page);
    };
    loadPage(1);
    info.reqNextPage = true;
    // Page 2 was already requested when offer 1 goes. Offers 2 and 3 now make up page 1, and page
    // 2 brings 4 and 5, so 3 would be missed if the client merely went on to page 3.
    std::erase(offers, 1);
    game.receive(SC_SALE_RESPONSE{SALE_IS_GONE, SaleOperation::buy, 1});
    loadPage(2);
    // Plays the server for whichever page the client says comes next, until it has reached the
    // last one. Three rounds are the limit, so a client that never gets there fails instead of
    // hanging.
    for (int request = 0; request < 3 && info.curPage < info.totalPage; ++request) {
        info.reqNextPage = true;
        loadPage(info.curPage + 1);
    }
    std::vector<std::int64_t> listed;
    for (const SaleItem& offer : info.saleItemList) listed.push_back(offer.saleId);
    std::ranges::sort(listed);
    EXPECT_EQ(listed, offers);
}

// A bare {1, 2} can't be an argument of EXPECT_EQ, as the macro would split it at the comma.
static std::vector<std::int64_t> idList(std::initializer_list<std::int64_t> saleIds) { return saleIds; }

TEST(Market, APageOfAnotherSearchReplacesTheListAndAnOldOneIsIgnored) {
    TestClient game;
    MarketInfo& info = kept<MarketInfo>();
    // Delivers a page with a single offer and returns the ids that the client lists afterwards.
    auto tell = [&](int number, int quality, std::int64_t saleId) {
        game.receive(SC_SALE_ITEMLIST{.totalPage = 3,
                                      .page = number,
                                      .totalNum = 50,
                                      .bigTag = 3,
                                      .quality = quality,
                                      .list = {{.saleId = saleId, .itemTId = jade, .count = 1}}});
        std::vector<std::int64_t> ids;
        for (const SaleItem& offer : info.saleItemList) ids.push_back(offer.saleId);
        return ids;
    };
    EXPECT_EQ(tell(1, anyQuality, 1), idList({1}));
    EXPECT_EQ(tell(2, anyQuality, 2), idList({1, 2}));
    // Page 2 is already there, so its repetition with offer 3 changes nothing.
    EXPECT_EQ(tell(2, anyQuality, 3), idList({1, 2}));
    EXPECT_EQ(info.totalNum, 50);
    EXPECT_EQ(tell(3, anyQuality, 4), idList({1, 2, 4}));
    // With the last page the list is complete, and the number really listed replaces the 50 that
    // the server named.
    EXPECT_EQ(info.totalNum, 3);
    // The other quality makes it another search, so the old offers go even though this is page 2.
    // A first page also replaces the list within the same search, as the next line shows.
    EXPECT_EQ(tell(2, 3, 5), idList({5}));
    EXPECT_EQ(tell(1, 3, 6), idList({6}));
    game.receive(SC_SALE_RESPONSE{SALE_IS_GONE, SaleOperation::buy, 6});
    EXPECT_TRUE(info.saleItemList.empty());
    EXPECT_EQ(game.said(), list(lang(SALE_IS_GONE)));
}
