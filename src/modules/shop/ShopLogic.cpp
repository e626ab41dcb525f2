#include "modules/shop/ShopLogic.h"

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/master/Master.h"
#include "modules/shop/Shop.h"
#include "modules/shop/ShopInfo.h"

void buyFromShop(const ShopRow& row, const ShopPage& page, std::int64_t count, bool mayRecharge) {
    std::int64_t cost = moduleInfo<ShopInfo>().getPrice(row) * count;
    if (Shop::checkShopIsClosedEntry(page.id)) say(70549);
    else if (cost <= page.money()) network().sendMsg(CS_SHOP_BUY{row.id, int(count)});
    else if (mayRecharge) master().checkGold(cost);
    else say(page.shopErr);
}
