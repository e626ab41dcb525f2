#pragma once
// The prizes of the stand-in's daily lottery, in the order of its ring.

#include "core/utils/Conf.h"

struct DailyLotteryRow {
    int id = 0;
    int item_id = 0;
    std::int64_t num = 1;
    int weight = 10;
    RECORD(id, item_id, num, weight)
};

namespace conf {
const Table<DailyLotteryRow>& daily_lottery();
}
