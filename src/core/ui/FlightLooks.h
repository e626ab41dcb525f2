#pragma once
// How flying icons of gains look, and where they fly. Features fill it in:
//     flightLooks().itemIcon = [](int itemTId) { return ...; };

#include "core/Kept.h"
#include "core/base/DisplayObject.h"

#include <map>

struct FlightLooks {
    // Returns a frame's name, or a file
    Call<std::string(int itemTId)> itemIcon = [](int) { return std::string("icon.bundle"); };
    Call<Vec2()> mainPlayer;  // the middle of the hero's figure, in the window
    // The nodes to which "gold", "bindGold", "exp", "stamina", "atlas" and "dupGold" fly; null: not visible now.
    std::map<std::string, Call<DisplayObject*()>, std::less<>> counters;
    DisplayObject* counterOf(std::string_view kind) const {
        auto* counter = findIn(counters, kind);
        return counter ? (*counter)() : nullptr;
    }
};

inline FlightLooks& flightLooks() { return kept<FlightLooks>(); }
