#pragma once
// The shop's rows, and the server's purchase counts and discounts by row id.

#include "config/ShopRow.h"
#include "core/Kept.h"
#include "protocol/ShopProtocol.h"

enum class SoldOut { no, grey, gone };  // grey: still listed

struct ShopItem {
    const ShopRow* row;
    SoldOut isgray;
    bool operator==(const ShopItem&) const = default;
};

class ShopInfo {
public:
    ShopInfo();

    std::int64_t lastTime = 0;  // unused
    void setBuyInfo(int id, int total) { buyCount_[id] = total; }
    void updateBuyInfo(const SC_SHOP_BUY_INFO&);
    void updateDiscountInfo(const SC_SHOP_DISCOUNT&);

    std::vector<ShopItem> getItemByTab(ShopTab tab) const;  // sold-out ones last
    SoldOut getIsGray(const ShopRow& row) const;
    int getBuyInfoById(int id) const;                               // how many the player has bought, towards max_buy
    std::optional<std::int64_t> getLeft(const ShopRow& row) const;  // how many are left to buy; nullopt: no limit
    const ShopDiscount* getDiscountPriceInfoById(int id) const;     // nullptr: none now
    std::int64_t getPrice(const ShopRow& row) const;
    // for the countdown of a time-limited offer; 0: it has none
    std::int64_t getSecondsLeft(const ShopRow& row) const;

    const ShopRow* getInfoByTabid(int itemTId, ShopTab tab) const;  // nullptr: the tab doesn't sell it
    std::vector<const ShopRow*> getShopItemsByItemTId(int itemTId) const;
    const AdvertisementRow* getAdvertisementPush(int openDay, int itemTId) const;  // nullptr: none

private:
    std::vector<const ShopRow*> rows_;  // in the shop's order
    std::map<int, int> buyCount_;
    std::map<int, ShopDiscount> discountInfo_;
};
inline ShopInfo& shopInfo() { return kept<ShopInfo>(); }
