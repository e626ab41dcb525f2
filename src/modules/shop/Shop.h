#pragma once

#include "config/ShopRow.h"
#include "core/managers/UIManager.h"

namespace Event {
// itemId: the shop row whose count of purchases has changed; 0: whole lists have changed
struct ShopRefresh {
    int itemId = 0;
    bool hasBought = false;
};
struct CloseQuickBuyUI {};
struct BuyMarryRingForOther {};  // the player buys a ring for his partner: the marriage feature must send the request
}

struct QuickBuy {
    int itemTId = 0;
    int count = 1;
    bool isRing = false;
    Call<void()> close2Func = {};
};

namespace Shop {

// Opens the shop on a tab; none: on its first page. Selects the item, which must be sold on that tab.
bool onbuy(ShopTab tab = ShopTab::none, int itemTId = 0);

// A small panel at the side that buys an item; does nothing if neither gold nor bound gold buys it. With isRing, the
// buy button raises BuyMarryRingForOther instead. The second close button calls close2Func.
void quickBuy(const QuickBuy& wish);
void quickBuy(int itemTId, int count = 1);

// Prices of one piece. A missing price: the item isn't sold that way, or has no discount now.
struct TabPrice {
    std::optional<std::int64_t> price, discountprice;
};
struct Price {
    std::optional<std::int64_t> gold, goldDis, bindGold, bindGoldDis;
};
TabPrice getPriceByTabid(int itemTId, ShopTab tab);
Price getPrice(int itemTId);

bool hasLeft(int itemTId, ShopTab tab);  // the tab sells it, and the player may still buy one

// The gold that the server takes for `count` missing items, in addition to the player's bound gold.
std::int64_t goldForMissing(int itemTId, std::int64_t count);

bool checkShopIsClosedEntry(ShopTab tab);  // the server has closed that tab, or the whole shop
bool getOpenTabid();                       // whether any of the tabs that the server can close is open

}

SCREEN(ShopUI, std::string pageName, std::optional<int> itemTId);  // selects the item
SCREEN(ShopBuyUI, int rowId, ShopTab tab);
SCREEN(ShopQuickBuyUI, QuickBuy);
