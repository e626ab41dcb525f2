/*
 * Holds the client's view of the shop: the configured rows, sorted once, with the purchase counts
 * and discounts from the server's packets. Lists, limits, prices and countdowns are worked out
 * from these on each call, so the passing of time needs no update here. The functions of
 * Advertisement keep a registry in which a feature adds its checks under a type, to be asked later
 * by that type.
 */
#include "modules/shop/ShopInfo.h"

#include "core/Client.h"
#include "core/Kept.h"
#include "core/utils/Time.h"
#include "modules/item/Needed.h"
#include "modules/master/Master.h"
#include "modules/shop/Advertisement.h"
#include "modules/shop/ShopDefine.h"

ShopInfo::ShopInfo() {
    for (const ShopRow& row : conf::shop_data().rows()) rows_.push_back(&row);
    // Rows with the same order stay as the table has them. The pointers need the table's rows to
    // stay in place.
    std::ranges::stable_sort(rows_, {}, &ShopRow::order);
}

void ShopInfo::updateBuyInfo(const SC_SHOP_BUY_INFO& packet) {
    lastTime = packet.lastTime;
    // The packet is a complete list: a row that it leaves out counts as not bought.
    buyCount_.clear();
    for (const ShopBuyCount& bought : packet.list) buyCount_[bought.id] = bought.count;
}

void ShopInfo::updateDiscountInfo(const SC_SHOP_DISCOUNT& packet) {
    discountInfo_.clear();
    for (const ShopDiscount& discount : packet.list) discountInfo_[discount.id] = discount;
}

std::vector<ShopItem> ShopInfo::getItemByTab(ShopTab tab) const {
    std::vector<ShopItem> items;
    int openDay = master().getOpenDays();
    for (const ShopRow* row : rows_) {
        if (row->category_id != tab || !row->isInSeason(openDay)) continue;
        if (SoldOut gray = getIsGray(*row); gray != SoldOut::gone) items.push_back({row, gray});
    }
    // Relies on SoldOut::no being declared before grey. As the sort is stable, both groups keep
    // the shop's order.
    std::ranges::stable_sort(items, {}, &ShopItem::isgray);
    return items;
}

SoldOut ShopInfo::getIsGray(const ShopRow& row) const {
    // Need goes before the limit: what the player can't use any more disappears even if he never
    // bought it here.
    if (Item::stillNeeded(row.item_id) == 0) return SoldOut::gone;
    if (row.max_buy <= 0 || getBuyInfoById(row.id) < row.max_buy) return SoldOut::no;
    // With 5 of 5 bought, a row that is reset stays as grey because it comes back; one without a
    // reset is gone.
    return row.category_id == ShopType::timeLimit || row.is_reset ? SoldOut::grey : SoldOut::gone;
}

int ShopInfo::getBuyInfoById(int id) const { return valueIn(buyCount_, id); }

std::optional<std::int64_t> ShopInfo::getLeft(const ShopRow& row) const {
    std::optional<std::int64_t> needed = Item::stillNeeded(row.item_id);
    if (row.max_buy <= 0) return needed;
    // The maximum keeps a count above the limit from giving a negative number.
    std::int64_t allowed = std::max(0, row.max_buy - getBuyInfoById(row.id));
    // With max_buy 10, 7 bought and 2 needed this gives 2; without a limit on the need it gives 3.
    return std::min(allowed, needed.value_or(allowed));
}

const ShopDiscount* ShopInfo::getDiscountPriceInfoById(int id) const {
    auto* found = findIn(discountInfo_, id);
    std::int64_t now = gameClock().getServerTime().seconds;
    // Both ends belong to the discount, which fits the server's endTime, the last second of the
    // day.
    bool runs = found && found->startTime <= now && now <= found->endTime;
    return runs ? found : nullptr;
}

std::int64_t ShopInfo::getPrice(const ShopRow& row) const {
    const ShopDiscount* discount = getDiscountPriceInfoById(row.id);
    return discount ? discount->discountprice : row.price;
}

std::int64_t ShopInfo::getSecondsLeft(const ShopRow& row) const {
    constexpr int week = 7;
    bool weekly = row.reset_open_day == 1;
    if (row.category_id != ShopType::timeLimit || (!weekly && row.end_open_day <= 0)) return 0;
    ServerTime now = gameClock().getServerTime();
    int today = master().getOpenDays();
    // Days after today. Weekly on day 8: 7 - 1 = 6; on day 14 the outer remainder turns 7 into 0,
    // as the week ends today.
    int moreDays = weekly ? (week - today % week) % week : row.end_open_day - today;
    // Counts to the midnight that ends the last day. Once the offer is over the difference is
    // negative and becomes 0.
    return std::max<std::int64_t>(0, Time::onDay(now, 0, moreDays + 1) - now);
}

const ShopRow* ShopInfo::getInfoByTabid(int itemTId, ShopTab tab) const {
    return findIf(rows_, [&](const ShopRow* row) { return row->category_id == tab && row->item_id == itemTId; });
}

std::vector<const ShopRow*> ShopInfo::getShopItemsByItemTId(int itemTId) const {
    std::vector<const ShopRow*> found;
    for (const ShopRow* row : rows_)
        if (row->item_id == itemTId) found.push_back(row);
    return found;
}

// ---- hints for buyers

namespace {
struct Advertised {
    Call<bool(int)> makesSense;
    Call<bool()> silencesOthers;
};
struct AllAdvertised {
    std::map<int, Advertised> byType;
};
}

void Advertisement::add(int complete_type, Call<bool(int)> makesSense, Call<bool()> silencesOthers) {
    // A second call for the same type replaces the first.
    kept<AllAdvertised>().byType[complete_type] = {std::move(makesSense), std::move(silencesOthers)};
}

bool Advertisement::makesSense(int complete_type, int complete_value) {
    auto* found = findIn(kept<AllAdvertised>().byType, complete_type);
    return found && found->makesSense(complete_value);
}

bool Advertisement::silencesOthers(int complete_type) {
    auto* found = findIn(kept<AllAdvertised>().byType, complete_type);
    // This check may be left empty when adding, unlike makesSense, which is called untested.
    return found && found->silencesOthers && found->silencesOthers();
}

const AdvertisementRow* ShopInfo::getAdvertisementPush(int openDay, int itemTId) const {
    return firstAdvertisement(conf::advertisement_push().rows(),
                              [=](const AdvertisementRow& row) { return row.day == openDay && row.buy_id == itemTId; });
}
