#pragma once

#include "config/FigureRow.h"

// What both offers cost, and the level at which the plan's news is told once more.
struct InvestRow {
    int id = 0;
    std::int64_t gold = 0;
    int lv_max = 0;
    RECORD(id, gold, lv_max)
};

// What one day of the plan gives, or one level of the rank fund.
struct InvestAwardRow {
    int id = 0;
    int day = 0;  // 0: a row of the fund. Servers that were merged have those from 100 on
    int lv = 0;
    std::vector<StepAward> award;
    std::vector<StepAward> vip_award;  // for players of VIP level 6
    RECORD(id, day, lv, award, vip_award)
};

namespace conf {
const Table<InvestRow>& invest_data();
const Table<InvestAwardRow>& invest_award_data();
}
