#include "modules/shop/ShopDefine.h"

#include "core/ui/Purse.h"

const char* ShopPage::moneyIcon() const { return Purse::find(currency)->img; }
std::int64_t ShopPage::money() const { return purse().amount(currency); }

const ShopPage* shopPage(ShopTab tab) {
    auto page = std::ranges::find(TAB_LIST, tab, &ShopPage::id);
    return page == std::end(TAB_LIST) ? nullptr : page;
}

std::string shopTip(int state) {
    if (state == 1) return "qk.img.news";
    if (state == 2) return "qk.img.hot";
    if (state == DISCOUNT_STATE) return "qk.img.discount01";
    return state >= 4 && state <= 12 ? "qk.img.discount" + std::to_string(state - 3) : "";
}
