/*
 * Describes the shop's pages in one constant table that client and server share. A page's id
 * equals the category_id of the rows sold on it; its entry lets the server close it, and its
 * currency and shopErr belong to paying. The server reads the table for shopErr alone and chooses
 * the currency itself in currencyOf(), so a new page that isn't paid in gold needs a case there as
 * well.
 */
#pragma once
// The shop's pages, in their order.

#include "config/ShopRow.h"
#include "core/ui/CoinBarUI.h"
#include "modules/master/ClosedEntry.h"

struct ShopPage {
    ShopTab id;
    const char* pageName;
    const char *norImg, *choImg;
    int tabName;           // a text's id
    const char* currency;  // for core/ui/Purse.h
    // With ENTRY_NONE the tab can't be closed alone, only with the whole shop.
    ClosedEntry entry;
    int shopErr;  // the text "not enough of this currency"
    // The pages for gold and bound gold both show this pair, while fame gives gold and fame. The
    // string_view makes this a comparison of texts instead of pointers.
    CoinKinds coins() const { return {"gold", std::string_view(currency) == "gold" ? "bindGold" : currency}; }
    const char* moneyIcon() const;
    std::int64_t money() const;  // how much of the currency the player has
    // Names the pages paid with gold or bound gold, so a new page counts as an exchange until it
    // is added here.
    bool isExchange() const { return id != ShopTab::gold && id != ShopTab::bindGold && id != ShopTab::timeLimit; }
};

// The initializers must follow the order of ShopPage's fields, and an id must not occur twice, as
// shopPage() searches by it.
inline constexpr ShopPage TAB_LIST[] = {
    {.id = ShopTab::timeLimit,
     .pageName = "timeLimit",
     .norImg = "FrameTab.shoplimit_nl",
     .choImg = "FrameTab.shoplimit_dn",
     .tabName = 602,
     .currency = "gold",
     .entry = ENTRY_NONE,
     .shopErr = 18096},
    {.id = ShopTab::gold,
     .pageName = "gold",
     .norImg = "FrameTab.shopmoney1_nl",
     .choImg = "FrameTab.shopmoney1_dn",
     .tabName = 201,
     .currency = "gold",
     .entry = ENTRY_SHOP_GOLD,
     .shopErr = 18096},
    {.id = ShopTab::bindGold,
     .pageName = "bindGold",
     .norImg = "FrameTab.shopmoney2_nl",
     .choImg = "FrameTab.shopmoney2_dn",
     .tabName = 100502,
     .currency = "bindGold",
     .entry = ENTRY_SHOP_BIND_GOLD,
     .shopErr = 69912},
    {.id = ShopTab::fame,
     .pageName = "fame",
     .norImg = "FrameTab.shophonor_nl",
     .choImg = "FrameTab.shophonor_dn",
     .tabName = 11015,
     .currency = "fame",
     .entry = ENTRY_SHOP_FAME,
     .shopErr = 69913},
    {.id = ShopTab::jungong,
     .pageName = "jungong",
     .norImg = "FrameTab.achievement_nl",
     .choImg = "FrameTab.achievement_dn",
     .tabName = 100703,
     .currency = "jungong",
     .entry = ENTRY_NONE,
     .shopErr = 100704},
    {.id = ShopTab::honor,
     .pageName = "honor",
     .norImg = "FrameTab.shopfeats_nl",
     .choImg = "FrameTab.shopfeats_dn",
     .tabName = 100503,
     .currency = "honor",
     .entry = ENTRY_SHOP_HONOR,
     .shopErr = 69914},
    {.id = ShopTab::feats,
     .pageName = "feats",
     .norImg = "FrameTab.shopexperience_nl",
     .choImg = "FrameTab.shopexperience_dn",
     .tabName = 100504,
     .currency = "feats",
     .entry = ENTRY_SHOP_FEATS,
     .shopErr = 69915},
    {.id = ShopTab::lilian,
     .pageName = "lilian",
     .norImg = "FrameTab.shopreputation_nl",
     .choImg = "FrameTab.shopreputation_dn",
     .tabName = 100505,
     .currency = "lilian",
     .entry = ENTRY_SHOP_LILIAN,
     .shopErr = 69916},
    {.id = ShopTab::exploration,
     .pageName = "exploration",
     .norImg = "FrameTab.shopcoupon_nl",
     .choImg = "FrameTab.shopcoupon_dn",
     .tabName = 100767,
     .currency = "exploration",
     .entry = ENTRY_SHOP_EXPLORATION,
     .shopErr = 89362},
};

const ShopPage* shopPage(ShopTab tab);  // nullptr: the tab has no page

// The picture at an item's corner, by ShopRow::state; "": none.
std::string shopSign(int state);
// Counts from 1 like ShopRow::state. signOf() prefers it to the row's own state while a discount
// runs.
constexpr int DISCOUNT_STATE = 3;  // for a discounted item

// For the three windows in which items are bought.
namespace ShopDefine {

constexpr Color ShopColor{251, 238, 199}, tooDear{255, 70, 60};  // of affordable prices, and of others
constexpr int textCount = 100506, textTotal = 100507, textBuy = 930;
// Also the answer of affordable() when a price of 0 or less sets no bound.
constexpr std::int64_t maxInDialog = 999;

}
