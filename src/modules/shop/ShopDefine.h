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
    ClosedEntry entry;
    int shopErr;  // the text "not enough of this currency"
    CoinKinds coins() const { return {"gold", std::string_view(currency) == "gold" ? "bindGold" : currency}; }
    const char* moneyIcon() const;
    std::int64_t money() const;  // how much of the currency the player has
    bool isExchange() const { return id != ShopTab::gold && id != ShopTab::bindGold && id != ShopTab::timeLimit; }
};

inline constexpr ShopPage TAB_LIST[] = {
    {ShopTab::timeLimit, "timeLimit", "FrameTab.shoplimit_nl", "FrameTab.shoplimit_dn", 602, "gold", ENTRY_NONE, 18096},
    {ShopTab::gold, "gold", "FrameTab.shopmoney1_nl", "FrameTab.shopmoney1_dn", 201, "gold", ENTRY_SHOP_GOLD, 18096},
    {ShopTab::bindGold, "bindGold", "FrameTab.shopmoney2_nl", "FrameTab.shopmoney2_dn", 100502, "bindGold",
     ENTRY_SHOP_BIND_GOLD, 69912},
    {ShopTab::fame, "fame", "FrameTab.shophonor_nl", "FrameTab.shophonor_dn", 11015, "fame", ENTRY_SHOP_FAME, 69913},
    {ShopTab::jungong, "jungong", "FrameTab.achievement_nl", "FrameTab.achievement_dn", 100703, "jungong", ENTRY_NONE,
     100704},
    {ShopTab::honor, "honor", "FrameTab.shopfeats_nl", "FrameTab.shopfeats_dn", 100503, "honor", ENTRY_SHOP_HONOR,
     69914},
    {ShopTab::feats, "feats", "FrameTab.shopexperience_nl", "FrameTab.shopexperience_dn", 100504, "feats",
     ENTRY_SHOP_FEATS, 69915},
    {ShopTab::lilian, "lilian", "FrameTab.shopreputation_nl", "FrameTab.shopreputation_dn", 100505, "lilian",
     ENTRY_SHOP_LILIAN, 69916},
    {ShopTab::exploration, "exploration", "FrameTab.shopcoupon_nl", "FrameTab.shopcoupon_dn", 100767, "exploration",
     ENTRY_SHOP_EXPLORATION, 89362},
};

const ShopPage* shopPage(ShopTab tab);  // nullptr: the tab has no page

// The picture at an item's corner, by ShopRow::state; "": none.
std::string shopSign(int state);
constexpr int DISCOUNT_STATE = 3;  // for a discounted item

constexpr Color ShopColor{251, 238, 199}, tooDear{255, 70, 60};  // of affordable prices, and of others
constexpr float SHOP_QUICK_BUY_SHOW_T = 0.2f;                    // seconds
constexpr int textCount = 100506, textTotal = 100507, textBuy = 930, textBoundGoldFirst = 130750;
constexpr std::int64_t maxInDialog = 999;
