#pragma once

#include "core/utils/Conf.h"

struct BeastMapRow {
    int id = 0;  // the map's
    int lv = 1;  // level of the beasts there; only the stand-in reads it
    RECORD(id, lv)
};

namespace conf {
const Table<BeastMapRow>& nskh_boss_config();
}
