/*
 * Decides whether a purchase is sent, refused or answered with an offer to recharge, and gives the
 * shop's windows names, signs and affordable counts. buyFromShop() works out the cost, then looks
 * at closed tabs and then at the money. Bound gold takes a separate path, which notes the cost of
 * each request until it has been handled.
 */
#include "modules/shop/ShopLogic.h"

#include "config/FuncOpenDefine.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/item/Item.h"
#include "modules/item/Needed.h"
#include "modules/master/Master.h"
#include "modules/shop/Shop.h"
#include "modules/shop/ShopInfo.h"

// If bound gold isn't enough, the server takes gold for the rest without asking. So the client also counts the
// purchases that the purse doesn't show yet.
namespace {
struct PendingPurchases : NewAtLogin {
    std::map<std::string, std::int64_t> costs;  // keys: "row id×count"
};
}

static std::int64_t costOfOtherPending(const std::string& purchase) {
    std::int64_t sum = 0;
    // Leaves out the same purchase, so that a double tap brings no refusal. With 50 bound gold and
    // 50 pending, another purchase for 20 is refused: 20 + 50 > 50.
    for (const auto& [other, cost] : kept<PendingPurchases>().costs) sum += other == purchase ? 0 : cost;
    return sum;
}

static void buyForBoundGold(const ShopRow& row, const ShopPage& page, int count, std::int64_t cost) {
    std::string purchase = std::to_string(row.id) + "×" + std::to_string(count);
    if (cost + costOfOtherPending(purchase) > page.money()) return refuse(page.shopErr);
    // An unsent request must not be noted, since nothing would remove its cost.
    if (!network().sendMsg(CS_SHOP_BUY{row.id, count})) return;
    kept<PendingPurchases>().costs[purchase] = cost;
    // Copies the key, as this runs after the function has returned.
    network().whenHandled([purchase] { kept<PendingPurchases>().costs.erase(purchase); });
}

void buyFromShop(const ShopRow& row, const ShopPage& page, std::int64_t count, bool mayRecharge) {
    std::int64_t cost = shopInfo().getPrice(row) * count;
    if (Shop::checkShopIsClosedEntry(page.id)) refuse(LANG_FUNC_NOT_OPEN);
    else if (page.id == ShopTab::bindGold) buyForBoundGold(row, page, int(count), cost);
    else if (cost <= page.money()) network().sendMsg(CS_SHOP_BUY{row.id, int(count)});
    else if (mayRecharge) master().checkGold(cost);
    else refuse(page.shopErr);
}

std::int64_t affordable(std::int64_t money, std::int64_t price) {
    // 100 at a price of 30 buys 3. The test also prevents a division by zero.
    return price > 0 ? money / price : ShopDefine::maxInDialog;
}

std::string signOf(const ShopRow& row) {
    return shopSign(shopInfo().getDiscountPriceInfoById(row.id) ? DISCOUNT_STATE : row.state);
}

void strikeOut(DisplayObject& line, const DisplayObject& first, const DisplayObject& last) {
    float end = last.getPositionX() + last.getContentSize().width;
    // With the first node at 40 and the last at 90, 25 wide, the line becomes 75 wide.
    line.setContentSize({end - first.getPositionX(), line.getContentSize().height});
}

std::string nameOf(const ShopRow& row) {
    int own = Item::itemForOwnSex(row.item_id);
    return own == row.item_id ? row.name : Item::getItemConfig(own).name;
}
