#pragma once
// What flies over the game, and where the player is: those who know fill it in.
//     flightLooks().itemIcon = [](int itemTId) { return ...; };

#include "core/Kept.h"
#include "core/base/DisplayObject.h"

#include <map>

struct FlightLooks {
    Call<std::string(int itemTId)> itemIcon = [](int) { return std::string("icon.bundle"); };  // a frame, or a file
    Call<Vec2()> mainPlayer;  // the middle of his figure in the window
    // What counts "gold" "bindGold" "exp" "stamina" "atlas" or "dupGold" on the main screen; null: nothing does now.
    std::map<std::string, Call<DisplayObject*()>, std::less<>> counters;
    DisplayObject* counterOf(std::string_view kind) const {
        auto counter = counters.find(kind);
        return counter == counters.end() ? nullptr : counter->second();
    }
};

inline FlightLooks& flightLooks() { return kept<FlightLooks>(); }
