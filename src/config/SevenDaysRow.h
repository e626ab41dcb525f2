#pragma once

#include "core/utils/Conf.h"
#include "platform/base/Geometry.h"

// How the screen presents a login day's award.
struct SevenDaysRow {
    int id = 0;
    int award = 0;
    std::vector<int> item_ids;  // its best items; a costume has one for each sex
    std::string desc;
    // A costume: its figures, for men and for women. Other items: effects, drawn over one another. Empty: big_icon is
    // shown.
    std::vector<int> effect_ids;
    std::string big_icon;
    float effect_scale = 1;
    Vec2 effect_offset;
    std::vector<Vec2> sub_effect_offsets;
    RECORD(id, award, item_ids, desc, effect_ids, big_icon, effect_scale, effect_offset, sub_effect_offsets)
};

namespace conf {
const Table<SevenDaysRow>& seven_days();
const Table<SevenDaysRow>& seven_days_hefu();  // on servers that were merged
}

const SevenDaysRow* sevenDaysRow(bool merged, int day);  // nullptr: there is no such day
