#pragma once

#include "config/AwardRow.h"
#include "config/ItemDefine.h"
#include "config/TimeOfDay.h"

// The awards for the n-th sign-in of a month.
struct MonthAwardRow {
    int id = 0;
    Awards award, pay_award;  // for the sign-in; for a second sign-in after a recharge
    Awards acc_award;         // the chest for signing in on that many days
    RECORD(id, award, pay_award, acc_award)
};

struct OnlineAwardRow {
    int id = 0;
    std::int64_t time = 0;  // seconds online
    Awards online_award;
    RECORD(id, time, online_award)
};

// Hours in which the player can claim stamina.
struct PhysicalRow {
    int id = 0;
    TimeOfDay start_time, end_time;
    int item_id = 0, item_num = 0;
    RECORD(id, start_time, end_time, item_id, item_num)
};

// An activity whose awards can be claimed a day later.
struct RetrieveRow {
    int id = 0;  // at most 32
    std::string name;
    int title = 0;  // the text for players who missed it
    int module_id = 0;
    RECORD(id, name, title, module_id)

    // Bound gold and items with low ids: the player gets a part of the amount without paying.
    static bool isFree(int itemTId) { return itemTId < 20000 || itemTId == BINDGOLD_CARD_TID; }
};

struct ExchangeSource {
    int item_id = 0, count = 1;
    RECORD(item_id, count)
};
struct ExchangeTarget {
    int item_id = 0, step = 0, strength = 0;
    RECORD(item_id, step, strength)
};
struct ItemExchangeRow {
    int id = 0;
    std::vector<ExchangeSource> source_items;  // four kinds of items
    std::vector<ExchangeTarget> target_item;
    int target_index = 1;  // which of target_item is given, counted from 1
    // The player has the target already if bag_break[0] is in his bag, or he wears equip_break[0].
    std::vector<int> bag_break, equip_break;
    RECORD(id, source_items, target_item, target_index, bag_break, equip_break)

    const ExchangeTarget* target() const {
        bool isThere = target_index >= 1 && target_index <= int(target_item.size());
        return isThere ? &target_item[std::size_t(target_index - 1)] : nullptr;
    }
};

// Only the stand-in reads these codes.
struct GiftCodeRow {
    std::string code;
    Awards award;
    RECORD(code, award)
};

namespace conf {
const Table<GiftCodeRow>& gift_code();
const Table<MonthAwardRow>& month_award_config();
const Table<OnlineAwardRow>& online_award();
const Table<PhysicalRow>& send_physical_config();
const Table<RetrieveRow>& retrieve_cost_config();
const Table<ItemExchangeRow>& item_exchange_cfg();
}
