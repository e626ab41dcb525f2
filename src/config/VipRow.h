#pragma once

#include "core/utils/Conf.h"

// What a VIP level takes and gives. Levels run from 1 without a gap.
struct VipRow {
    int id = 0;
    std::int64_t exp = 0;  // of all that was ever recharged
    int is_free_fly = 0;   // 1: flies as often as he likes
    RECORD(id, exp, is_free_fly)
};

namespace conf {
const Table<VipRow>& vip_data();
}
