#include "modules/shop/ShopLogic.h"

#include "config/FuncOpenDefine.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/master/Master.h"
#include "modules/shop/Shop.h"
#include "modules/shop/ShopInfo.h"

void buyFromShop(const ShopRow& row, const ShopPage& page, std::int64_t count, bool mayRecharge) {
    std::int64_t cost = kept<ShopInfo>().getPrice(row) * count;
    if (Shop::checkShopIsClosedEntry(page.id)) say(LANG_FUNC_NOT_OPEN);
    else if (cost <= page.money()) network().sendMsg(CS_SHOP_BUY{row.id, int(count)});
    else if (mayRecharge) master().checkGold(cost);
    else say(page.shopErr);
}

std::int64_t affordable(std::int64_t money, std::int64_t price) { return price > 0 ? money / price : mostInADialog; }

std::string signOf(const ShopRow& row) {
    return shopTip(kept<ShopInfo>().getDiscountPriceInfoById(row.id) ? DISCOUNT_STATE : row.state);
}

void strikeOut(DisplayObject& line, const DisplayObject& first, const DisplayObject& last) {
    float end = last.getPositionX() + last.getContentSize().width;
    line.setContentSize({end - first.getPositionX(), line.getContentSize().height});
}
