#pragma once

#include "core/utils/Conf.h"

// Where boxes fall in the capital, and what they hold. Only row 1 is used.
struct ChestRow {
    int id = 0;
    std::string name, name_b;                          // names of the two places
    float xpos = 0, ypos = 0, xpos_b = 0, ypos_b = 0;  // on the map's picture, as in the table scene
    int show = 0, extra_award = 0;  // ids in the table award: a box's content, and the gift for a player's last box
    RECORD(id, name, name_b, xpos, ypos, xpos_b, ypos_b, show, extra_award)
};

namespace conf {
const Table<ChestRow>& chest_config();
}
