#pragma once
// The buttons that close a window are easier to hit if they are small. Wider ones keep their size, so that a tap beside
// them reaches the world.

#include "platform/base/Find.h"

#include <algorithm>
#include <string_view>

constexpr float crossMargin = 20;  // pixels by which the touched area is wider on each side

inline bool isSmallCross(std::string_view name, double width) {
    constexpr std::string_view names[] = {"close", "back", "btnClose", "btnBack"};
    return width <= 90 && contains(names, name);
}
