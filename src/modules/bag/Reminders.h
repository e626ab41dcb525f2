#pragma once

#include <cstdint>
#include <map>
#include <set>

// What the bag has told the player already, so that it doesn't nag, after a lost connection either: kept<BagReminders>()
struct BagReminders {
    std::map<std::int64_t, std::int64_t> secondsLeft;  // of the main bag's piles that expire, at the last look
    std::int64_t offeredDrawing = 0;                   // the pile that a pop-up offers, until its use is answered
    std::set<int> declined;                            // templates that a look into the bag doesn't offer once more
    bool isDrawingShown = false;                       // that pop-up is still to come, or open

    void followBag();  // after piles have come, changed or gone
};
