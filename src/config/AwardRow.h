#pragma once

#include "core/utils/Conf.h"

// In a cell: item,count[,step,strength,time,chance], several parted by semicolons.
struct AwardItem {
    int award_item = 0;
    std::int64_t num = 1;
    int step = 0, streng_lv = 0;
    std::int64_t item_time = 0;  // when it expires; 0: never
    int chance = 100;            // percent; only the stand-in reads it
    RECORD(award_item, num, step, streng_lv, item_time, chance)
};

// What a quest, a dungeon, a gift or a monster gives. Each feature adds its rows in an award.tsv of its own.
struct AwardRow {
    int id = 0;
    std::vector<AwardItem> index;
    RECORD(id, index)
};

namespace conf {
const Table<AwardRow>& award();
}
