#pragma once
// Cells of one model for a table: those that have left it wait here, as they are, for another row.

#include "core/base/Control.h"

#include <deque>

class CellPool {
public:
    Skin model;

    Ref<DisplayObject> take();          // the one that has waited longest, or a new one
    void putBack(DisplayObject& cell);  // out of its parent
    void clear();

private:
    std::deque<Ref<DisplayObject>> spare_;
};

// By its lower left corner, whatever its anchor point.
void placeCell(DisplayObject& cell, Vec2 corner);
