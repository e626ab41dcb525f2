#pragma once

#include "core/utils/Conf.h"

struct SuiteColorCondition {
    int needcolor = 0, needcount = 0;  // so many worn pieces of this quality or a better one
    RECORD(needcolor, needcount)
};
struct SuiteColorRow {  // a set of equipment by quality
    int step = 0;
    std::vector<SuiteColorCondition> cond_list;  // the first one counts
    RECORD(step, cond_list)
};

namespace conf {
const Table<SuiteColorRow>& suite_color_cfg();
}
