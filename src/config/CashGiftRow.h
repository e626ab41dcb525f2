#pragma once

#include "core/utils/Conf.h"

struct CashAward {
    int index = 0;  // its cell: 1 and 2 are in the upper row, 3 to 5 in the lower one
    int item_id = 0, item_num = 1, step = 0, streng_lv = 0;
    RECORD(index, item_id, item_num, step, streng_lv)
};
using CashAwards = std::vector<CashAward>;

// One of a day's three packs. They repeat every seven days, counted from the server's opening.
struct CashGiftRow {
    static constexpr int packs = 3, days = 7;

    int id = 0;  // (day - 1) * 3 + pack
    int price = 0;
    CashAwards awards_open;        // for everybody in the server's first week
    int level_1 = 0, level_2 = 0;  // later, the level decides: up to level_1, up to level_2, or above
    CashAwards awards_level_1, awards_level_2, awards_level_3;
    RECORD(id, price, awards_open, level_1, level_2, awards_level_1, awards_level_2, awards_level_3)

    const CashAwards& awardsFor(int openDay, std::int64_t level) const;
};

namespace conf {
const Table<CashGiftRow>& cash_data();
const CashGiftRow& cashGiftOf(int openDay, int pack);
}
