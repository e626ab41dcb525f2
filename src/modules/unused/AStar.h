#pragma once
// A simple path search over the walking grid. Each step costs the same, and diagonal ones may cut corners. Actors use
// AStar2, which is far quicker.

#include "platform/zr/AStar2.h"

#include <unordered_map>

namespace AStar {

struct Node {
    GridCell cell;
    int g = 0, h = 0, f = 0;  // cost so far, estimate of the rest, both together
    const Node* parent = nullptr;
};
using NodeSet = std::unordered_map<int, Node>;  // by y * columns + x
using Heap = std::vector<const Node*>;          // a min-heap by f; places count from 1

// `cells`: the path with both ends, not always the shortest; if none was found, all cells that were reached
struct Result {
    bool found;
    std::vector<GridCell> cells;
};
Result pathFind(const AStar2& map, GridCell start, GridCell end);

std::vector<GridCell> each(GridCell a, GridCell b);  // the cells that the line from a to b touches
// With about half as many points.
std::vector<GridCell> optimizePath(const AStar2& map, const std::vector<GridCell>& path);

std::vector<GridCell> revertPath(const Node& last);  // from the start to `last`
const Node* minFNode(const NodeSet&);                // nullptr: the set is empty
const Node* minHNode(const NodeSet&);
void minHeapPush(Heap&, const Node&);
const Node* minHeapPop(Heap&);
void adjustMinHeapB2T(Heap&, std::size_t place);  // moves the node up to where it belongs
void adjustMinHeapT2B(Heap&, std::size_t place);  // moves it down

}
