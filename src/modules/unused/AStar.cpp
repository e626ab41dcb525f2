/*
 * Searches a grid with A* and shortens the paths it finds. pathFind() keeps the reached cells as
 * nodes in a hash map, and those still to be expanded in a hand-written heap of pointers into that
 * map. Parent pointers lead back to the start, and revertPath() copies the cells out, so the
 * result outlives the nodes. optimizePath() thins out such a list, testing straight lines with the
 * cells from each().
 */
#include "modules/unused/AStar.h"

#include <algorithm>
#include <cstdlib>

namespace AStar {

static constexpr int stepCost = 10;

// ---- nodes

static const Node* min(const NodeSet& nodes, int Node::* value) {
    auto valueOf = [value](const auto& entry) { return entry.second.*value; };
    return nodes.empty() ? nullptr : &std::ranges::min_element(nodes, {}, valueOf)->second;
}
const Node* minFNode(const NodeSet& nodes) { return min(nodes, &Node::f); }
const Node* minHNode(const NodeSet& nodes) { return min(nodes, &Node::h); }

// Not std::push_heap: the order of equal nodes decides the path, and must be the same on every system.
void adjustMinHeapB2T(Heap& heap, std::size_t place) {
    // A pair in order doesn't end the walk: pathFind() lowers f of nodes that are already in the
    // heap, so a pair higher up can still be out of order.
    for (; place > 1; place /= 2) {
        if (heap[place / 2 - 1]->f > heap[place - 1]->f) std::swap(heap[place / 2 - 1], heap[place - 1]);
    }
}

void adjustMinHeapT2B(Heap& heap, std::size_t place) {
    for (std::size_t child; (child = place * 2) <= heap.size(); place = child) {
        // heap[child] is the right child, at place child + 1. With equal f the left one is taken.
        if (child < heap.size() && heap[child]->f < heap[child - 1]->f) ++child;
        if (heap[child - 1]->f >= heap[place - 1]->f) return;
        std::swap(heap[child - 1], heap[place - 1]);
    }
}

void minHeapPush(Heap& heap, const Node& node) {
    heap.push_back(&node);
    adjustMinHeapB2T(heap, heap.size());
}

const Node* minHeapPop(Heap& heap) {
    if (heap.empty()) return nullptr;
    const Node* top = heap.front();
    heap.front() = heap.back();
    heap.pop_back();
    // After the last node was popped the heap is empty, and this returns without touching an
    // element.
    adjustMinHeapT2B(heap, 1);
    return top;
}

// ---- ways

std::vector<GridCell> revertPath(const Node& last) {
    std::vector<GridCell> path;
    for (const Node* node = &last; node; node = node->parent) path.push_back(node->cell);
    std::ranges::reverse(path);
    return path;
}

Result pathFind(const AStar2& map, GridCell start, GridCell end) {
    const Node first{start};
    NodeSet known;
    Heap open;
    for (const Node* current = &first; current; current = minHeapPop(open)) {
        if (current->cell == end) return {true, revertPath(*current)};
        for (auto [x, y] : {GridCell{1, 1}, {-1, 1}, {1, -1}, {-1, -1}, {1, 0}, {0, 1}, {-1, 0}, {0, -1}}) {
            GridCell next{current->cell.x + x, current->cell.y + y};
            if (!map.isValid(next.x, next.y)) continue;
            // Diagonal steps cost 10 too, so h can be too high: a cell one diagonal step from the
            // end gets 20. That is why the path may not be the shortest.
            int g = current->g + stepCost, h = (std::abs(end.x - next.x) + std::abs(end.y - next.y)) * stepCost;
            Node reached{next, g, h, g + h, current};
            // An unordered_map never moves its elements, so the pointers in `open` and `parent`
            // survive later insertions. A cell is pushed only when it is new, so the search ends
            // on a finite map.
            auto [entry, isNew] = known.try_emplace(next.y * map.columns() + next.x, reached);
            if (isNew) minHeapPush(open, entry->second);
            else if (g < entry->second.g) entry->second = reached;  // it keeps its place in the heap
        }
    }
    Result none{false, {}};
    for (const auto& [id, node] : known) none.cells.push_back(node.cell);
    return none;
}

std::vector<GridCell> each(GridCell a, GridCell b) {
    GridCell from = a.x < b.x ? a : b;
    // With equal x, `from` is b. `up` is the direction of y from there to the other end.
    int dx = std::abs(b.x - a.x), dy = std::abs(b.y - a.y), up = (a.x < b.x) == (a.y < b.y) ? 1 : -1;
    std::vector<GridCell> cells;
    if (dx == dy) {  // also the cells beside each corner that the line passes
        // From (0, 0) to (1, 1) this gives (0, 0), (1, 0), (1, 1) and (0, 1). A single cell gives
        // just itself.
        for (int k = 0; k <= dx; ++k) {
            cells.push_back({from.x + k, from.y + up * k});
            if (k > 0) cells.push_back({from.x + k - 1, from.y + up * k});
            if (k < dx) cells.push_back({from.x + k + 1, from.y + up * k});
        }
        return cells;
    }
    bool steep = dy > dx;
    auto add = [&](int along, int across) {
        int x = steep ? across : along, y = steep ? along : across;
        cells.push_back({from.x + x, from.y + up * y});
    };
    double slope = double(std::min(dx, dy)) / std::max(dx, dy);
    add(0, 0);
    for (int k = 1, j = 0; k <= std::max(dx, dy); ++k) {
        auto inRow = [&](double at) { return j - 0.5 < at && at < j + 0.5; };
        // Does the line cross the near and the far edge of column k within row j? If only the near
        // one, it changes rows here and both cells count: (0, 0) to (2, 1) gives (0, 0), (1, 0),
        // (1, 1), (2, 1).
        bool enters = inRow((k - 0.5) * slope), leaves = inRow((k + 0.5) * slope);
        if (enters || leaves) add(k, j);
        if (enters && !leaves) add(k, ++j);
    }
    return cells;
}

std::vector<GridCell> optimizePath(const AStar2& map, const std::vector<GridCell>& path) {
    if (path.empty()) return {};
    auto clear = [&](GridCell a, GridCell b) {
        return std::ranges::all_of(each(a, b), [&](GridCell c) { return map.isValid(c.x, c.y); });
    };
    std::vector<GridCell> kept{path[0]};
    int steps = 0;
    for (std::size_t i = 1; i + 1 < path.size(); ++i) {
        // path[0] is already kept, so i == 1 has nothing to add.
        if ((++steps <= 1 && clear(kept.back(), path[i])) || i == 1) continue;
        kept.push_back(path[i - 1]);
        steps = 0;
    }
    kept.push_back(path.back());
    return kept;
}

}
