#pragma once

#include "config/FigureRow.h"

// The price of the investment plan and of the rank fund
struct InvestRow {
    int id = 0;
    std::int64_t gold = 0;
    int lv_max = 0;
    RECORD(id, gold, lv_max)
};

constexpr int vipLevelForAwards = 6;

// The awards for one day of the plan, or for one level of the rank fund.
struct InvestAwardRow {
    int id = 0;
    int day = 0;  // 0: the row belongs to the rank fund
    int lv = 0;
    std::vector<StepAward> award;
    std::vector<StepAward> vip_award;  // additional, from VIP level vipLevelForAwards on
    RECORD(id, day, lv, award, vip_award)

    // Merged servers have their own rows of the rank fund.
    bool isOfFund(bool isMerged) const { return day == 0 && (id >= 100) == isMerged; }
};

namespace conf {
const Table<InvestRow>& invest_data();
const Table<InvestAwardRow>& invest_award_data();
}
