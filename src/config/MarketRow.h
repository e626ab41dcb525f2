#pragma once

#include "core/utils/Conf.h"

// A kind of goods within a MarketRow.
struct MarketSubTag {
    int subtype = 0;            // the s_tab of its items; 0: all items of the MarketRow
    int name = 0;               // a text
    int icon = 0;               // an item, whose picture is shown
    int defaultcolor = 0;       // 1: offers can be filtered by quality
    int step = 0;               // 1: offers can be filtered by step, in ranges that end at step_num
    std::vector<int> step_num;  // ascending
    RECORD(subtype, name, icon, defaultcolor, step, step_num)
};

struct MarketRow {
    int type = 0;      // the l_tab of its items
    int language = 0;  // the text with its name
    std::vector<MarketSubTag> sublist;
    RECORD(type, language, sublist)
};

namespace conf {
const Table<MarketRow>& market();
}
