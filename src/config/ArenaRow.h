#pragma once

#include "core/utils/Conf.h"

// A range of arena ranks, and what each rank earns a day.
struct ArenaAwardRow {
    int id = 0;
    int ranking_max = 0, ranking_min = 0;  // the best and the worst rank
    std::int64_t ranking_award = 0;        // honour
    RECORD(id, ranking_max, ranking_min, ranking_award)
};
// The price of the day's first, second ... bought challenge.
struct ArenaNumberRow {
    int id = 0;
    int need = 0;  // gold
    RECORD(id, need)
};

namespace conf {
const Table<ArenaAwardRow>& award_1v1();  // best ranks first
const Table<ArenaNumberRow>& award_1v1_number();
}

const ArenaAwardRow& getAwardConfig(int ranking);  // the row for this rank, or else the last one
