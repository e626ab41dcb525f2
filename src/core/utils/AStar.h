#pragma once
// A plain search over the walking grid in which each step counts the same, diagonals too and past corners; the cells
// under a straight line; and a way with fewer corners. Actors find their ways with AStar2, which is far quicker.

#include "platform/zr/AStar2.h"

namespace AStar {

std::vector<GridCell> pathFind(const AStar2& map, GridCell start, GridCell end);    // both included; empty: no way
std::vector<GridCell> each(GridCell a, GridCell b);                                 // those that the line touches
std::vector<GridCell> optimizePath(const AStar2& map, const std::vector<GridCell>& path);

}
