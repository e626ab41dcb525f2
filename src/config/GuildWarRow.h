#pragma once

#include "config/AwardRow.h"

// A score of the guild war, and its award of up to three items. The rows are numbered from 1 without gaps.
struct HegemonyAwardRow {
    int id = 0;
    std::int64_t score = 0;
    Awards award_items;
    RECORD(id, score, award_items)
};

namespace conf {
const Table<HegemonyAwardRow>& gang_hegemony_award();
}
