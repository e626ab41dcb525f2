#pragma once

#include "core/utils/Conf.h"

// Tabs of the shop, and their currencies. Battle flags are sold on a screen of their own.
enum class ShopTab : int {
    none = 0,
    gold = 1,
    bindGold = 2,
    fame = 3,
    honor = 4,
    feats = 5,
    jungong = 10,
    lilian = 18,
    exploration = 19,
    timeLimit = 20,
    battleFlag = 21,
};
using ShopType = ShopTab;  // the tab that a row belongs to

struct ShopRow {
    int id = 0;
    ShopType category_id{};
    int item_id = 0;
    std::string name;
    int order = 0;
    std::int64_t price = 0, orig = 0;          // orig: the former price
    ShopTab pay_type{};                        // unused: category_id determines the currency
    int max_buy = 0;                           // maximum per player; 0: no limit
    int is_reset = 0;                          // 0: max_buy counts for ever, else per day or week
    int start_open_day = 0, end_open_day = 0;  // days since the server opened; 0: no limit on that side
    int reset_open_day = 0;                    // 1: max_buy counts per week since the opening, with a countdown
    int state = 0;                             // the sign at the item's corner, 1 to 12; 0: none
    std::string desc;
    std::int64_t discount_price = 0;  // the reduced price of a battle flag
    RECORD(id, category_id, item_id, name, order, price, orig, pay_type, max_buy, is_reset, start_open_day,
           end_open_day, reset_open_day, state, desc, discount_price)

    bool isInSeason(int openDay) const {
        if (category_id != ShopType::timeLimit) return true;
        return openDay >= start_open_day && (end_open_day <= 0 || openDay <= end_open_day);
    }
};

// An advertisement in the quick-buy panel.
struct AdvertisementRow {
    int id = 0;
    int day = 0;     // since the server opened
    int buy_id = 0;  // the item being bought
    // The advertisement ends when 1: the rebate is bought, 2: VIP 3's gift is taken, 3: the gift for the day's first
    // recharge is taken, 4: seven-day task complete_value's award is taken, 5: the bag has no item complete_value.
    int complete_type = 0;
    int complete_value = 0;
    int icon = 0;                               // an item, whose picture is shown
    int text_type = 1, text_1 = 0, text_2 = 0;  // text_type 1: two lines, 2: one
    int btnDesc = 0;
    int btn_type = 1, connect = 0;  // btn_type 1: follows gain way `connect`; 2: uses the item
    RECORD(id, day, buy_id, complete_type, complete_value, icon, text_type, text_1, text_2, btnDesc, btn_type, connect)
};

namespace conf {
const Table<ShopRow>& shop_data();
const Table<AdvertisementRow>& advertisement_push();
}
