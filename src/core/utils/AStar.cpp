/*
 * Searches a grid for a way between two cells, lists the cells that a straight line touches, and
 * thins out a found way. The search and the thinning ask the map's isValid, while the line is
 * plain geometry without a map. Thinning draws that line between two cells of the way and drops
 * the cells between them if the whole line can be walked. Nothing is kept from one call to the
 * next.
 */
#include "core/utils/AStar.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <queue>

namespace AStar {

std::vector<GridCell> pathFind(const AStar2& map, GridCell start, GridCell end) {
    struct Node { GridCell cell; int g = 0, h = 0, parent = -1; };
    // Cells count from 1, so column map.columns() and row map.rows() still belong to the grid.
    // Only the start is tested with this; neighbours rely on isValid to refuse cells outside,
    // because numberOf indexes without a check.
    auto inside = [&](GridCell c) { return c.x > 0 && c.y > 0 && c.x <= map.columns() && c.y <= map.rows(); };
    if (!inside(start)) return {};
    std::vector<Node> nodes{{start}};
    std::vector<int> known(std::size_t(map.columns() * map.rows()), -1);
    auto numberOf = [&](GridCell c) -> int& { return known[std::size_t((c.y - 1) * map.columns() + c.x - 1)]; };
    // Holds pairs of g + h and node number, smallest first. Equal sums go to the lower number, the
    // node found earlier, so the order of the directions below affects which way is found.
    std::priority_queue<std::pair<int, int>, std::vector<std::pair<int, int>>, std::greater<>> open;
    numberOf(start) = 0;
    open.push({0, 0});
    while (!open.empty()) {
        int current = open.top().second;
        open.pop();
        // A copy, because push_back below may move the nodes in memory.
        Node from = nodes[std::size_t(current)];
        if (from.cell == end) {
            std::vector<GridCell> path;
            // A parent's g is at least 10 below its child's, even after a node gets a new parent,
            // so this walk can't go round in circles and stops at the start, whose parent is -1.
            for (int i = current; i >= 0; i = nodes[std::size_t(i)].parent) path.push_back(nodes[std::size_t(i)].cell);
            std::reverse(path.begin(), path.end());
            return path;
        }
        for (auto [x, y] : {GridCell{1, 1}, {-1, 1}, {1, -1}, {-1, -1}, {1, 0}, {0, 1}, {-1, 0}, {0, -1}}) {
            GridCell next{from.cell.x + x, from.cell.y + y};
            if (!map.isValid(next.x, next.y)) continue;
            int& number = numberOf(next);
            if (number < 0) {
                number = int(nodes.size());
                int h = (std::abs(end.x - next.x) + std::abs(end.y - next.y)) * 10;
                nodes.push_back({next, from.g + 10, h, current});
                open.push({nodes.back().g + nodes.back().h, number});
            } else if (Node& node = nodes[std::size_t(number)]; from.g + 10 < node.g) {
                // The queue keeps the node's old entry, so each node is queued once; if it is
                // still waiting, it continues from the smaller g when its turn comes.
                node.g = from.g + 10, node.parent = current;
            }
        }
    }
    return {};
}

std::vector<GridCell> each(GridCell a, GridCell b) {
    GridCell from = a.x < b.x ? a : b;
    // The line runs from the end with the smaller x, or from b when both are equal. `up` is 1 if y
    // grows on the way from there and -1 if it falls.
    int dx = std::abs(b.x - a.x), dy = std::abs(b.y - a.y), up = (a.x < b.x) == (a.y < b.y) ? 1 : -1;
    std::vector<GridCell> cells;
    // From (1,1) to (2,2) this gives (1,1), (2,1), (2,2) and (1,2). Equal ends give one cell and
    // return here, which keeps the slope below from dividing by zero.
    if (dx == dy) {                                     // with the cells beside each corner that it passes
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
    // k counts along the longer side and j across it. With dx 2 and dy 1 the slope is 0.5: at k =
    // 1 the line enters at 0.25 in row 0 and leaves at 0.75 in row 1, so (1,0) and (1,1) are
    // added; at k = 2 it stays in row 1 and adds (2,1).
    for (int k = 1, j = 0; k <= std::max(dx, dy); ++k) {
        auto inRow = [&](double at) { return j - 0.5 < at && at < j + 0.5; };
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
        // The second cell is always kept if the path has more than three; after that, a cell is
        // left out only if the line past it is clear. Of cells 0 to 4, this keeps 0, 1 and 4 if
        // the line from 1 to 3 is clear, otherwise 0, 1, 2 and 4.
        if ((++steps <= 1 && clear(kept.back(), path[i])) || i == 1) continue;
        kept.push_back(path[i - 1]);
        steps = 0;
    }
    kept.push_back(path.back());
    return kept;
}

}
