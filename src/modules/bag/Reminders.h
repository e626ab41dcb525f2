#pragma once

#include <cstdint>
#include <map>
#include <set>

// Earlier reminders, so that none is repeated, even after a reconnect: kept<BagReminders>()
struct BagReminders {
    std::map<std::int64_t, std::int64_t> secondsLeft;  // of the main bag's piles that expire, as last checked
    // the offered pile of blueprints, until the request to use it is answered; 0: none
    std::int64_t offeredBlueprint = 0;
    std::set<int> declined;         // templates that aren't offered again when the bag opens
    bool isBlueprintShown = false;  // the pop-up is open or will open

    void followBag();  // call it after changes of the bag
};
