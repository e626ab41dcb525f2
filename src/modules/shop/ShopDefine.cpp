/*
 * Looks up a page by its tab, the picture and amount of its currency, and the sign for a state.
 */
#include "modules/shop/ShopDefine.h"

#include "core/ui/Purse.h"

// The currency of each page must be one that Purse knows, since the result is used untested.
const char* ShopPage::moneyIcon() const { return Purse::find(currency)->img; }
std::int64_t ShopPage::money() const { return purse().amount(currency); }

const ShopPage* shopPage(ShopTab tab) { return findIn(TAB_LIST, tab, &ShopPage::id); }

std::string shopSign(int state) {
    static constexpr const char* SHOP_TIP_IMGPATH[] = {"qk.img.news",      "qk.img.hot",       "qk.img.discount01",
                                                       "qk.img.discount1", "qk.img.discount2", "qk.img.discount3",
                                                       "qk.img.discount4", "qk.img.discount5", "qk.img.discount6",
                                                       "qk.img.discount7", "qk.img.discount8", "qk.img.discount9"};
    // States count from 1: 3 gives qk.img.discount01, while 0 and 13 give no picture.
    return state >= 1 && state <= std::ssize(SHOP_TIP_IMGPATH) ? SHOP_TIP_IMGPATH[state - 1] : "";
}
