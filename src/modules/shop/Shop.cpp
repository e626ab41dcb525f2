/*
 * Tells what the shop charges, whether a tab is open and whether an item is left, and opens the
 * shop's window and its quick-buy panel. Prices join the rows and running discounts in shopInfo(),
 * while closed entries and the player's money come from master(). No state is kept here, so a
 * caller gets the situation as the last packets left it.
 */
#include "modules/shop/Shop.h"

#include "config/DressTipRow.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/Needed.h"
#include "modules/master/Master.h"
#include "modules/shop/ShopDefine.h"
#include "modules/shop/ShopInfo.h"
#include "protocol/PlayerProtocol.h"

bool Shop::checkShopIsClosedEntry(ShopTab tab) {
    const ShopPage* page = shopPage(tab);
    // A tab without a page, such as ShopTab::none, is closed only together with the whole shop.
    return master().isClosedEntry(ENTRY_SHOP) || (page && page->entry && master().isClosedEntry(page->entry));
}

bool Shop::getOpenTabid() {
    auto isOpen = [](const ShopPage& page) { return page.entry && !checkShopIsClosedEntry(page.id); };
    return std::ranges::any_of(TAB_LIST, isOpen);
}

bool Shop::onbuy(ShopTab tab, int itemTId) {
    auto isOpen = [] { return getOpenTabid() && FuncOpen::checkSysFuncOpen(MALL); };
    if (!Gate().when(isOpen, LANG_FUNC_NOT_OPEN).checkOrSay()) return false;
    const ShopPage* page = shopPage(tab);
    // Closes a window that may be open already, so that it starts anew with this page and item.
    uiManager().closeUI(Screen::ShopUI);
    uiManager().openUI(Screen::ShopUI, page ? page->pageName : "", tradedAs(itemTId));
    return true;
}

void Shop::quickBuy(int itemTId, int count) { quickBuy({.itemTId = itemTId, .count = count}); }

void Shop::quickBuy(const QuickBuy& wish) {
    if (config().IsBanshu) return;
    bool closed = checkShopIsClosedEntry(ShopTab::gold) || checkShopIsClosedEntry(ShopTab::bindGold);
    if (closed) return refuse(LANG_FUNC_NOT_OPEN);
    Price price = getPrice(wish.itemTId);
    // Tests whether the prices exist, not their amounts: one of the two is enough.
    if (!price.gold && !price.bindGold) return;
    // An empty result means that there is no limit, and it differs from 0.
    if (Item::stillNeeded(wish.itemTId) == 0) return refuse(Item::textHasIt);
    uiManager().closeUI(Screen::ShopQuickBuyUI);
    uiManager().openUI(Screen::ShopQuickBuyUI, wish);
}

Shop::TabPrice Shop::getPriceByTabid(int itemTId, ShopTab tab) {
    const ShopInfo& info = shopInfo();
    const ShopRow* row = info.getInfoByTabid(itemTId, tab);
    if (!row) return {};
    // Discounts go by row, so an item sold in two tabs can be cheaper in one of them.
    const ShopDiscount* discount = info.getDiscountPriceInfoById(row->id);
    return {row->price, discount ? std::optional(discount->discountprice) : std::nullopt};
}

Shop::Price Shop::getPrice(int itemTId) {
    TabPrice gold = getPriceByTabid(itemTId, ShopTab::gold), bindGold = getPriceByTabid(itemTId, ShopTab::bindGold);
    return {gold.price, gold.discountprice, bindGold.price, bindGold.discountprice};
}

bool Shop::hasLeft(int itemTId, ShopTab tab) {
    const ShopInfo& info = shopInfo();
    const ShopRow* row = info.getInfoByTabid(itemTId, tab);
    return row && info.getLeft(*row) != 0;
}

std::int64_t Shop::goldForMissing(int itemTId, std::int64_t count) {
    const PlayerData& player = master().attributes();
    Price price = getPrice(itemTId);
    if (price.bindGold) {
        std::int64_t cost = price.bindGoldDis.value_or(*price.bindGold) * count;
        // Cost 60 with 10 bound gold and 100 gold gives 50; with 80 bound gold it gives 0. Keep
        // this in step with payForMissing() on the server.
        if (cost <= player.bindGold + player.gold) return std::max<std::int64_t>(0, cost - player.bindGold);
    }
    return price.gold ? price.goldDis.value_or(*price.gold) * count : 0;
}
