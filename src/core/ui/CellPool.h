#pragma once
// Makes the cells of a list, all with the same layout. Cells that were put back are used again.

#include "core/base/Control.h"

#include <deque>

class CellPool {
public:
    Skin model;

    Ref<DisplayObject> take();          // the cell that was put back first, or a new one
    void putBack(DisplayObject& cell);  // removes the cell from its parent
    void clear();

private:
    std::deque<Ref<DisplayObject>> spare_;
};

// Moves the cell's lower left corner to `corner`, whatever the cell's anchor point.
void placeCell(DisplayObject& cell, Vec2 corner);
