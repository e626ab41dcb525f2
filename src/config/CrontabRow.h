#pragma once

#include "core/utils/Conf.h"

// When an event happens on each of its weekdays (0 is Sunday, ascending): at each of `min` in each of `hour`. Both are
// written as "0,30", "*" for all, "*/15" for every fifteenth, or "8-20/4" for 8, 12, 16 and 20.
struct CrontabRow {
    int id = 0;
    std::string min, hour;
    std::vector<int> week;
    RECORD(id, min, hour, week)
};

namespace conf {
const Table<CrontabRow>& CrontabConfig();
}
