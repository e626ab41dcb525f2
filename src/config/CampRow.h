#pragma once

#include "core/utils/Conf.h"

#include "config/AwardRow.h"

// A score in the camps' battlefield, and its award. The rows are numbered from 1 without gaps.
struct CampStageRow {
    int id = 0;
    std::int64_t score = 0;
    Awards award_items;
    RECORD(id, score, award_items)
};

namespace conf {
const Table<CampStageRow>& bf_tri_task_award_config();
}
