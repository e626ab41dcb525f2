#pragma once

#include "core/utils/Conf.h"

struct RuneHoleRow {
    int pos = 0;
    int open = 0;     // the function that must be open
    int open_lv = 0;  // the level that the player needs
    RECORD(pos, open, open_lv)
};

// The gems on the icon of a rune of this step: up to three kinds.
struct RuneGemstoneRow {
    int step = 0;
    std::vector<int> gemstone;
    RECORD(step, gemstone)
};

namespace conf {
const Table<RuneHoleRow>& rune_hole_data();
const Table<RuneGemstoneRow>& rune_gemstone_data();
}
