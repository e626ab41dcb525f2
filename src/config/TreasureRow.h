#pragma once

#include "core/utils/Conf.h"

// The price in gold of a day's first, second ... treasure map.
struct TreasurePriceRow {
    int id = 0;
    int gold = 0;
    RECORD(id, gold)
};

namespace conf {
const Table<TreasurePriceRow>& treasure_num();
}
