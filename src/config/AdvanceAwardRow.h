#pragma once

#include "config/AwardRow.h"

// The award for a step of a growth line; only the stand-in reads it.
struct AdvanceAwardRow {
    int id = 0;
    int kind = 0, step = 0;
    Awards award;
    RECORD(id, kind, step, award)
};

namespace conf {
const Table<AdvanceAwardRow>& advance_award();
}
