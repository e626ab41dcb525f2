#pragma once

#include "core/utils/Conf.h"

// A stone of the exploration's board; the last row is the goal.
// Positions count from the picture's middle, to the right and up.
struct ExplorationRow {
    int id = 0;
    float xpos = 0, ypos = 0;
    int face = 3;      // direction of the figure when it arrives here: 1 (up) to 8, clockwise
    int action = 1;    // 1, 2: it walks here; 3: it leaps
    int box_type = 0;  // chest: 1 plain, 2 great, 3 the last one; 0: none
    RECORD(id, xpos, ypos, face, action, box_type)
};

namespace conf {
const Table<ExplorationRow>& exploration_data();
}
