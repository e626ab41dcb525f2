#pragma once

#include "core/utils/Clock.h"

#include <map>

// What the bag has told the player already, so that it doesn't nag, after a lost connection either: kept<BagReminders>()
struct BagReminders {
    struct Limited {
        std::int64_t secondsLeft = 0;  // at the last look
        ServerTime lastTime;           // of its last warning
    };
    std::map<std::int64_t, Limited> limited;  // the piles of the main bag that expire, by their id
    std::int64_t offeredDrawing = 0;          // the pile that a pop-up offers, until its use is answered
    bool isDrawingShown = false;              // that pop-up is still to come, or open

    void reset();      // after a lost connection no answer comes, but what he was told holds
    void followBag();  // after piles have come, changed or gone
};
