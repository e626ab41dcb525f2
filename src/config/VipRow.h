#pragma once

#include "core/utils/Conf.h"

// What a VIP level takes and gives. Levels run from 1 without a gap.
struct VipRow {
    int id = 0;
    std::int64_t exp = 0;                               // of all that was ever recharged
    int is_free_fly = 0;                                // 1: flies as often as he likes
    int jinjie_num = 0, exp_dup = 0, buy_physical = 0;  // advance attempts, experience resets and stamina to buy a day
    RECORD(id, exp, is_free_fly, jinjie_num, exp_dup, buy_physical)
};

namespace conf {
const Table<VipRow>& vip_data();
}
