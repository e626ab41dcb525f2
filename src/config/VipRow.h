#pragma once

#include "core/utils/Conf.h"

#include <optional>

// the gift of this level has a costume, with one version for men and one for women
constexpr int vipLevelOfCostume = 4;

// Levels run from 1 without a gap.
struct VipRow {
    int id = 0;
    std::int64_t exp = 0;         // total recharge needed
    std::vector<int> best;        // the item that its page presents; a costume has one for men and one for women
    std::vector<int> once_award;  // only the first counts: a row of the table award
    int week_item = 0;            // the weekly gift
    int week_gift_count = 0;      // items in that gift
    int tips = 0;                 // the text with all privileges
    std::vector<std::string> privilege1_des, privilege2_des;  // one privilege each: {item id} or {title, explanation}
    std::optional<int> buff_id;                               // the buff that a player of this level has
    int is_free_fly = 0;                                      // 1: unlimited flights
    // Purchases per day: attempts at advance dungeons, resets of the experience dungeon, stamina, treasure maps.
    int jinjie_num = 0, exp_dup = 0, buy_physical = 0, treasure = 0;
    // In parts of 10000: extra experience for an escort, the market's fee, extra experience for the time offline.
    int cover_add = 0, sale_fee = 0, exp_offline = 0;
    RECORD(id, exp, best, once_award, week_item, week_gift_count, tips, privilege1_des, privilege2_des, buff_id,
           is_free_fly, jinjie_num, exp_dup, buy_physical, treasure, cover_add, sale_fee, exp_offline)
};

namespace conf {
const Table<VipRow>& vip_data();
int offlineExpRate(std::int64_t vipLevel);  // a multiplier
}
