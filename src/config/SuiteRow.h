#pragma once
// Each of these tables has a row for each level of the set, from 1.

#include "config/EquipRow.h"

struct SuiteColorCondition {
    int needcolor = 0, needcount = 0;  // pieces of this quality or a better one
    std::vector<int> dress;            // the first is a costume that comes with the set
    RECORD(needcolor, needcount, dress)
};
struct SuiteStoneCondition {
    int needgem = 0, needcount = 0;  // inlaid stones of this level or a higher one
    RECORD(needgem, needcount)
};
struct SuiteStrengthCondition {
    int needstr = 0, needcount = 0;  // worn pieces of this strength or more
    RECORD(needstr, needcount)
};

template <class Condition> struct SuiteRow {
    int step = 0;
    std::vector<Condition> cond_list;  // only the first condition counts
    std::int64_t fight = 0;
    EquipAttribs attrib;
    RECORD(step, cond_list, fight, attrib)
};
using SuiteColorRow = SuiteRow<SuiteColorCondition>;
using SuiteStoneRow = SuiteRow<SuiteStoneCondition>;
using SuiteStrengthRow = SuiteRow<SuiteStrengthCondition>;

namespace conf {
const Table<SuiteColorRow>& suite_color_cfg();
const Table<SuiteStoneRow>& suite_stone_cfg();
const Table<SuiteStrengthRow>& suite_strength_cfg();
}
