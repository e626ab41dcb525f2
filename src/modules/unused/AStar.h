#pragma once
// A plain search over the walking grid in which each step counts the same, diagonals too and past corners; the cells
// under a straight line; and a way with fewer corners. Actors find their ways with AStar2, which is far quicker.

#include "platform/zr/AStar2.h"

#include <unordered_map>

namespace AStar {

struct Node {
    GridCell cell;
    int g = 0, h = 0, f = 0;  // cost so far, estimate of the rest, both together
    const Node* parent = nullptr;
};
using NodeSet = std::unordered_map<int, Node>;  // by y * columns + x
using Heap = std::vector<const Node*>;          // the least f first; places count from 1

// Found: the way, with both ends, not always the shortest. Else all cells that were reached.
struct Result {
    bool found;
    std::vector<GridCell> cells;
};
Result pathFind(const AStar2& map, GridCell start, GridCell end);

std::vector<GridCell> each(GridCell a, GridCell b);  // those that the line touches
std::vector<GridCell> optimizePath(const AStar2& map, const std::vector<GridCell>& path);

std::vector<GridCell> revertPath(const Node& last);  // from the start to it
const Node* minFNode(const NodeSet&);                // nullptr: it is empty
const Node* minHNode(const NodeSet&);
void minHeapPush(Heap&, const Node&);
const Node* minHeapPop(Heap&);                    // nullptr: it is empty
void adjustMinHeapB2T(Heap&, std::size_t place);  // up to where it belongs
void adjustMinHeapT2B(Heap&, std::size_t place);  // or down

}
