#pragma once
// Cells of one model for a table. Those that have left the table are kept as they are, to be reused for other rows.

#include "core/base/Control.h"

#include <deque>

class CellPool {
public:
    Skin model;

    Ref<DisplayObject> take();          // the one that was put back first, or a new one
    void putBack(DisplayObject& cell);  // removes it from its parent
    void clear();

private:
    std::deque<Ref<DisplayObject>> spare_;
};

// Sets the position of its lower left corner, whatever its anchor point is.
void placeCell(DisplayObject& cell, Vec2 corner);
