#pragma once
// The escorted ladies are in CompanionRow.h.

#include "core/utils/Conf.h"

struct ConvoyPointRow {  // id 1: where a lady waits, 2: where she is handed over
    int id = 0;
    int mapid = 0, Xpos = 0, Ypos = 0;
    RECORD(id, mapid, Xpos, Ypos)
};

struct ConvoyAwardRow {  // by the player's level
    int level = 0;
    std::int64_t green_exp = 0, blue_exp = 0, purple_exp = 0, orange_exp = 0;
    RECORD(level, green_exp, blue_exp, purple_exp, orange_exp)

    std::int64_t expOf(int colour) const {
        const std::int64_t all[] = {green_exp, blue_exp, purple_exp, orange_exp};
        return colour >= 1 && colour <= 4 ? all[colour - 1] : 0;
    }
};

namespace conf {
const Table<ConvoyPointRow>& special_fly_point();
const Table<ConvoyAwardRow>& convoy_award();
}
