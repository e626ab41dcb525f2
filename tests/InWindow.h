#pragma once
// A test's screen of another shape, for as long as one of these lives and for clients that are made meanwhile.

#include "platform/base/Geometry.h"

#include <utility>

Size& windowOfTests();

struct InWindow {
    explicit InWindow(Size window) : before(std::exchange(windowOfTests(), window)) {}
    ~InWindow() { windowOfTests() = before; }
    Size before;
};
