#pragma once

#include "core/utils/Conf.h"

constexpr int vipLevelOfCostume = 4;  // its gift holds one for men or one for women

// What a VIP level takes and gives. Levels run from 1 without a gap.
struct VipRow {
    int id = 0;
    std::int64_t exp = 0;         // of all that was ever recharged
    std::vector<int> best;        // the item that its page praises; of a costume one for men and one for women
    std::vector<int> once_award;  // the first: what it gives once, an `award`
    int week_item = 0;            // what it gives each week
    int week_gift_count = 0;      // how many things are in that
    int tips = 0;                 // the text that tells all of its privileges
    std::vector<std::string> privilege1_des, privilege2_des;  // an item to look at, or a help's title and its text
    std::optional<int> buff_id;                               // what he carries while he has this level
    int is_free_fly = 0;                                      // 1: flies as often as he likes
    // What he may buy a day: advance attempts, experience resets, stamina, treasure maps.
    int jinjie_num = 0, exp_dup = 0, buy_physical = 0, treasure = 0;
    // Parts of 10000: more experience for an escort, the market's fee, more for the time offline.
    int cover_add = 0, sale_fee = 0, exp_offline = 0;
    RECORD(id, exp, best, once_award, week_item, week_gift_count, tips, privilege1_des, privilege2_des, buff_id,
           is_free_fly, jinjie_num, exp_dup, buy_physical, treasure, cover_add, sale_fee, exp_offline)
};

namespace conf {
const Table<VipRow>& vip_data();
int offlineExpRate(std::int64_t vipLevel);  // how many times the experience for the time offline it brings
}
