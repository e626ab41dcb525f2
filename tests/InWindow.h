#pragma once
// Gives clients that are created during its lifetime a window of another size.

#include "platform/base/Geometry.h"

#include <utility>

Size& windowOfTests();

struct InWindow {
    explicit InWindow(Size window) : before(std::exchange(windowOfTests(), window)) {}
    ~InWindow() { windowOfTests() = before; }
    Size before;
};
