/*
 * Sells the shop's rows on the server: a request is checked, paid for, fulfilled and answered with
 * the new count. Counts live in the player's ShopRecord and are reached through boughtBy(), which
 * drops those of a past week. Discounts are not stored but follow from the day and the item, and
 * priceOf() applies them both to requests and to features that call goldPriceOf() or
 * payForMissing().
 */
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/ShopRow.h"
#include "modules/bag/BagServer.h"
#include "modules/item/NeededServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "modules/shop/ShopDefine.h"
#include "modules/shop/ShopServer.h"
#include "protocol/ShopProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

constexpr int textLimitReached = 100431, textNotOnSale = 100038, textBagIsFull = 100423;

// What the player has bought, by row, with the day and week to which the resettable counts belong.
// Rows without is_reset keep their counts for good.
struct ShopRecord {
    std::int64_t day = 0;       // of the daily counts
    int week = 0;               // of the weekly counts
    std::map<int, int> bought;  // by row
    RECORD(day, week, bought)

    void forget(bool weekly) {
        // Drops counts whose row no longer exists, and of the rows with is_reset those of one
        // kind: with reset_open_day set in the weekly pass, without it in the daily one.
        std::erase_if(bought, [weekly](const auto& count) {
            const ShopRow* row = conf::shop_data().find(count.first);
            return !row || (row->is_reset != 0 && (row->reset_open_day != 0) == weekly);
        });
    }
    void newDay() { forget(false); }
};

static std::map<int, int>& boughtBy(Player& player) {
    ShopRecord& record = player.get<ShopRecord>();
    int week = operatedWeek(player.game);
    // Stores the new week and compares the old one, so going from week 3 to 4 forgets once and
    // later calls in week 4 change nothing.
    if (std::exchange(record.week, week) != week) record.forget(true);
    return record.bought;
}

static void sendBuyInfo(Player& player) {
    SC_SHOP_BUY_INFO info{player.game.now(), {}};
    for (auto [id, count] : boughtBy(player)) info.list.push_back({id, count});
    player.send(info);
}

// ---- discounts: each day other items of the gold tabs are cheaper

static std::vector<ShopDiscount> discounts(Game& game) {
    std::vector<ShopDiscount> list;
    std::int64_t today = game.openDay(), start = game.dayStart();
    for (const ShopRow& row : conf::shop_data().rows()) {
        // The tab timeLimit is left out, although its goods cost gold too.
        bool ofGold = row.category_id == ShopTab::gold || row.category_id == ShopTab::bindGold;
        // Integer arithmetic: 35 becomes 28 and 2 becomes 1. A price of 1 stays 1 and so gets no
        // discount.
        std::int64_t reduced = std::max<std::int64_t>(1, row.price * 8 / 10);
        // An item has its turn each sixth day: id 10 on days 2, 8 and 14. In both gold tabs it
        // falls on the same day.
        if (!ofGold || (row.item_id + today) % 6 != 0 || reduced == row.price) continue;
        // Ends one second before the next day, because the client still counts endTime itself.
        list.push_back({row.id, reduced, start, game.dayStart(1) - 1});
    }
    return list;
}

static std::int64_t priceOf(Game& game, const ShopRow& row) {
    // Searches the same list that the client is sent, so both sides arrive at the same price.
    for (const ShopDiscount& discount : discounts(game))
        if (discount.id == row.id) return discount.discountprice;
    return row.price;
}

// Looks at neither season nor max_buy, so payForMissing() isn't bound by them.
static const ShopRow* rowIn(ShopTab tab, int itemTId) {
    return findIf(conf::shop_data().rows(),
                  [&](const ShopRow& row) { return row.category_id == tab && row.item_id == itemTId; });
}

std::int64_t goldPriceOf(Game& game, int itemTId) {
    const ShopRow* row = rowIn(ShopTab::gold, itemTId);
    // Fails instead of returning a price of 0, with which a caller could give the item away.
    if (!row) fail("not sold for gold: " + std::to_string(itemTId));
    return priceOf(game, *row);
}

bool payForMissing(Player& player, int itemTId, std::int64_t count) {
    const ShopRow *bound = rowIn(ShopTab::bindGold, itemTId), *gold = rowIn(ShopTab::gold, itemTId);
    if (bound) {
        std::int64_t cost = priceOf(player.game, *bound) * count;
        // If both purses together don't reach the price in bound gold, the row for gold is tried
        // below, at its own price. The client foretells this in goldForMissing(); change both
        // together.
        if (cost <= player.data.bindGold + player.data.gold) return player.payBoundGoldFirst(cost);
    }
    if (!gold) return false;
    return player.pay(UPDATE_GOLD, priceOf(player.game, *gold) * count);
}

static void sendDiscounts(Player& player) { player.send(SC_SHOP_DISCOUNT{discounts(player.game)}); }
static void onCSShopDiscount(Player& player, const CS_SHOP_DISCOUNT&) { sendDiscounts(player); }

// ---- buying

struct Paid {
    // Both stay 0 for other currencies and coupons, and then no purchase log is sent.
    std::int64_t gold = 0, bindGold = 0;
};

static AttrKey currencyOf(ShopTab tab) {
    switch (tab) {
    case ShopTab::bindGold: return UPDATE_BIND_GOLD;
    case ShopTab::fame: return UPDATE_FAME;
    case ShopTab::honor: return UPDATE_HONOR;
    case ShopTab::feats: return UPDATE_FEATS;
    case ShopTab::jungong: return UPDATE_JUNGONG;
    case ShopTab::lilian: return UPDATE_LILIAN;
    // Gold and timeLimit end here. So does exploration, whose coupons pay() takes from the bag
    // instead.
    default: return UPDATE_GOLD;
    }
}

// If bound gold isn't enough, gold pays the rest, for items that are sold for both.
static std::optional<Paid> pay(Player& player, const ShopRow& row, std::int64_t cost) {
    AttrKey currency = currencyOf(row.category_id);
    if (currency != UPDATE_BIND_GOLD) {
        bool byCoupons = row.category_id == ShopTab::exploration;
        bool paid = byCoupons ? takeItem(player, ITEM_EXPLORATION, cost) : player.pay(currency, cost);
        if (!paid) return {};
        // currencyOf() names gold for coupons as well, so without the second test the log would
        // report gold that nobody paid.
        return Paid{currency == UPDATE_GOLD && !byCoupons ? cost : 0, 0};
    }
    // Must be read before the payment changes the purse. Cost 60 with 10 bound gold ends as 50
    // gold and 10 bound gold.
    std::int64_t bound = std::min(cost, player.data.bindGold);
    // An item sold for bound gold alone is refused here, before gold could be taken for it.
    if (bound < cost && !rowIn(ShopTab::gold, row.item_id)) return {};
    if (!player.payBoundGoldFirst(cost)) return {};
    return Paid{cost - bound, bound};
}

// A bag extension is used at once, as the full bag has no room for it.
static void extendBagAtOnce(Player& player, const ItemRow& item, int count) {
    // The item itself never enters the bag, so nothing has to be removed, and the client is told
    // of its use from here.
    enlargeBag(player, int(item.effect_param1 * count));
    player.send(SC_USE_ITEM_SUCCESS{Granted::yes, item.id, count});
}

// Makes all its checks before pay(), since nothing after the payment is undone. The client checks
// much of this too, but its counts, prices and bag may be out of date.
static void onCSShopBuy(Player& player, const CS_SHOP_BUY& request) {
    const ShopRow* row = conf::shop_data().find(request.id);
    // The row is tested first because the later parts read it. A count below 1 would make the cost
    // zero or negative.
    bool isOnSale = row && request.count >= 1 && request.count <= maxBoughtAtOnce &&
                    row->category_id != ShopTab::battleFlag && row->isInSeason(player.game.openDay());
    if (!isOnSale) return player.sayError(textNotOnSale);
    std::map<int, int>& counts = boughtBy(player);
    int total = valueIn(counts, row->id) + request.count;
    // Sells all or nothing: with 3 of 5 bought, a request for 3 more is refused, not cut to 2.
    if (row->max_buy > 0 && total > row->max_buy) return player.sayError(textLimitReached);
    // Without a limit on the need, the requested count stands in for it and passes.
    if (stillNeeded(player, row->item_id).value_or(request.count) < request.count)
        return player.sayError(Item::textHasIt);
    bool isCarried = goesIntoBag(player.game, row->item_id);
    // Goods that don't go into the bag need no room in it.
    bool isTooMuch = isCarried && !hasRoom(player, {row->item_id, request.count});
    const ItemRow& item = conf::item_data().at(row->item_id);
    bool makesRoom = ItemEffect(item.effect) == ItemEffect::bagCells;
    if (isTooMuch && !makesRoom) return player.sayError(textBagIsFull);
    // The request carries no price: what counts is the server's price at this moment.
    std::optional<Paid> paid = pay(player, *row, priceOf(player.game, *row) * request.count);
    // Each category on sale needs a page in TAB_LIST, as the result isn't tested. battleFlag has
    // none and was turned away above.
    if (!paid) return player.sayError(shopPage(row->category_id)->shopErr);
    if (isTooMuch) extendBagAtOnce(player, item, request.count);
    else if (isCarried) giveItem(player, row->item_id, request.count, BagSource::SHOP_BUY);
    else grant(player, {{row->item_id, request.count}}, BagSource::SHOP_BUY);
    // Noted only after the payment, so a refused request doesn't use up the limit.
    counts[row->id] = total;
    did(player, {Did::buy, row->item_id, request.count});
    // Sends the new total instead of the count, so the client can set its number without adding.
    player.send(SC_SHOP_BUY{row->id, total});
    if (paid->gold + paid->bindGold == 0) return;
    const PlayerData& left = player.data;
    player.send(SC_SHOP_BUY_LOG{.itemTId = row->item_id,
                                .count = request.count,
                                .gold = paid->gold,
                                .bindGold = paid->bindGold,
                                .leftGold = left.gold,
                                .leftBindGold = left.bindGold});
}

static const Feature shop("shop", [](Game& game) {
    // Entering sends the counts alone; discounts are sent when the client asks or a new day
    // begins.
    game.onEnter(sendBuyInfo);
    game.onNewDay(sendBuyInfo);
    game.onNewDay(sendDiscounts);
    game.on(onCSShopBuy);
    game.on(onCSShopDiscount);
});

}
