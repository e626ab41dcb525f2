/*
 * Finds shortest paths on a grid of cells, and tests straight walks in pixels. The constructor
 * surrounds the grid with blocked cells, notes each free cell's blocked neighbours, numbers the
 * connected areas and floods the largest one from its corners. pathFind() settles on a goal cell,
 * search() spreads from the start until it takes the goal from the queue, and tracePath() follows
 * the entered directions back. Searches share the scores, directions and queue, so one object can
 * run just one at a time, and a path must be traced before the next search begins. The straight
 * walks only read the areas.
 */
#include "platform/zr/AStar2.h"

#include "platform/base/Errors.h"
#include "platform/formats/Maps.h"

#include <bit>
#include <cstdlib>

// Direction 0 points to the right, and the others follow anticlockwise. Odd ones are diagonal.
static constexpr int stepX[] = {1, 1, 0, -1, -1, -1, 0, 1}, stepY[] = {0, 1, 1, 1, 0, -1, -1, -1};
// Whole numbers close to 1 : 1.414, so that lengths can index the queue's lists.
static constexpr int straightCost = 5, diagonalCost = 7;
static constexpr int cost(int direction) { return direction & 1 ? diagonalCost : straightCost; }
// The start has no previous cell; this is the extra ninth column of usefulSteps.
static constexpr int fromNowhere = 8;
static constexpr int unknown = -1;  // the area of a free cell that hasn't been visited yet

// usefulSteps[walls][direction of the step into a cell]: a bit for each useful step out of that cell. A step is
// useless if a shorter path leads from the previous cell to the next one, or one as short with the diagonal step first.
static constexpr auto usefulSteps = [] {
    std::array<std::array<unsigned char, 9>, 256> steps{};
    for (int walls = 0; walls < 256; ++walls) {
        // The mask wraps directions around: -1 becomes 7, and 8 becomes 0.
        auto wall = [&](int direction) { return walls >> (direction & 7) & 1; };
        int possible = 0;
        for (int d = 0; d < 8; ++d) {
            if (!wall(d) && (d % 2 == 0 || (!wall(d - 1) && !wall(d + 1)))) possible |= 1 << d;
        }
        auto bit = [](int direction) { return 1 << (direction & 7); };
        for (int d = 0; d < 8; ++d) {
            int useful = bit(d);
            if (d & 1) {
                // Both cells beside a diagonal step were free, so turning further is a detour:
                // right-up and then left-up costs 14, two steps up cost 10.
                useful |= bit(d + 1) | bit(d - 1);
            } else {  // ways around a wall beside the previous cell
                // Example for a step to the right: if the cell above the previous one is free, the
                // cell above this one is reached from there by one diagonal for 7 instead of 10,
                // so going up from here is dropped. If it is blocked, that diagonal isn't allowed,
                // and up and right-up must stay.
                if (wall(d + 3)) useful |= bit(d + 2) | bit(d + 1);
                if (wall(d - 3)) useful |= bit(d - 2) | bit(d - 1);
            }
            steps[std::size_t(walls)][std::size_t(d)] = static_cast<unsigned char>(useful & possible);
        }
        steps[std::size_t(walls)][fromNowhere] = static_cast<unsigned char>(possible);
    }
    return steps;
}();

static std::vector<bool> freeCells(const MapRecord& map) {
    std::vector<bool> free;
    free.reserve(map.ground.size());
    for (char marks : map.ground) free.push_back(canWalk(marks));
    return free;
}

AStar2::AStar2(const MapRecord& map)
    : AStar2(map.columns, map.rows, freeCells(map), {float(map.cellWidth), float(map.cellHeight)}) {}

AStar2::AStar2(int columns, int rows, const std::vector<bool>& free, Size cell)
    : columns_(columns), rows_(rows), stride_(columns + 2), cellSize_(cell) {
    // Coordinates must fit the shorts of an Entry. The limit on cells keeps longestPath_ far below
    // the range of an unsigned score.
    bool isPossible = columns >= 0 && columns < 30000 && rows >= 0 && rows < 30000 && cell.width > 0 && cell.height > 0;
    require(isPossible && std::size_t(columns) * std::size_t(rows) == free.size() && free.size() < (1u << 26),
            "the map's grid doesn't fit its size");
    // With 10 columns the stride is 12, and right-up is 13 cells further. Negative offsets work
    // after the cast as well, since unsigned addition wraps around.
    for (std::size_t d = 0; d < 8; ++d) offsets_[d] = stepY[d] * stride_ + stepX[d];
    std::size_t cells = std::size_t(stride_) * std::size_t(rows + 2);
    areas_.resize(cells);
    distances_.resize(cells);
    scores_.resize(cells);
    entered_.resize(cells);
    // The border and blocked cells keep this value, which allows no step out of them.
    walls_.assign(cells, 255);
    // A shortest path enters no cell twice, so its cost stays below this.
    longestPath_ = unsigned(cells) * diagonalCost;
    for (int y = 1, i = 0; y <= rows; ++y) {
        for (int x = 1; x <= columns; ++x, ++i) areas_[at(GridCell{x, y})] = free[std::size_t(i)] ? unknown : 0;
    }
    for (std::size_t i = 0; i < cells; ++i) {
        // Skips the border as well, so the neighbours read below lie within the arrays.
        if (!areas_[i]) continue;
        int walls = 0;
        for (std::size_t d = 0; d < 8; ++d) walls |= !areas_[i + std::size_t(offsets_[d])] << d;
        walls_[i] = static_cast<unsigned char>(walls);
    }
    // The flood needs both the finished walls and the numbered areas.
    measureDistances(findAreas());
}

int AStar2::areaOf(int x, int y) const { return inside(x, y) ? areas_[at(GridCell{x, y})] : 0; }

int AStar2::findAreas() {
    int largest = 0;
    std::size_t largestSize = 0;
    std::vector<std::size_t> found;
    for (std::size_t first = 0; first < areas_.size(); ++first) {
        if (areas_[first] != unknown) continue;
        areas_[first] = ++areaCount_;
        found.assign(1, first);
        for (std::size_t i = 0; i < found.size(); ++i) {
            // Straight steps suffice: a diagonal one needs both cells beside it free, so it joins
            // nothing that they don't. `found` is queue and result in one.
            for (std::size_t d = 0; d < 8; d += 2) {
                std::size_t next = found[i] + std::size_t(offsets_[d]);
                if (areas_[next] != unknown) continue;
                areas_[next] = areaCount_;
                found.push_back(next);
            }
        }
        if (found.size() > largestSize) {
            largestSize = found.size();
            largest = areaCount_;
        }
    }
    return largest;
}

void AStar2::measureDistances(int area) {
    // There is no free cell at all.
    if (!area) return;
    std::array<GridCell, landmarkCount> corners;
    std::array<int, landmarkCount> nearest;
    nearest.fill(columns_ + rows_);
    for (int y = 1; y <= rows_; ++y) {
        for (int x = 1; x <= columns_; ++x) {
            if (areaOf(x, y) != area) continue;
            for (std::size_t k = 0; k < landmarkCount; ++k) {
                // Bit 0 of k picks the right side, bit 1 the top. In a grid of 10 x 10, cell (8,
                // 2) is 2 + 2 = 4 away from the lower right corner (k = 1).
                int distance = (k & 1 ? columns_ - x : x) + (k & 2 ? rows_ - y : y);
                if (distance < nearest[k]) {
                    nearest[k] = distance;
                    corners[k] = {x, y};
                }
            }
        }
    }
    for (std::size_t k = 0; k < landmarkCount; ++k) {
        flood(corners[k], [&](std::size_t cell, int distance) { distances_[cell][k] = distance; });
    }
}

AStar2::Entry AStar2::newSearch(GridCell start) {
    // Before the scores would overflow, all are forgotten and the count starts again.
    if (fullScore_ > ~0u - longestPath_ - 1) {
        std::ranges::fill(scores_, 0);
        fullScore_ = 0;
    }
    // Puts even the longest path's score above all earlier ones, so old scores count as unvisited
    // without being cleared. With a longestPath_ of 1000 the first search uses 1 to 1001, the
    // second 1002 to 2002.
    fullScore_ += longestPath_ + 1;
    // A search that has found its end leaves entries behind.
    for (auto& entries : queue_) entries.clear();
    scores_[at(start)] = fullScore_;
    return {fullScore_, short(start.x), short(start.y), fromNowhere};
}

template <class Push> void AStar2::step(const Entry& from, Push&& push) {
    std::size_t cell = at(from);
    // Takes the lowest bit off in each round.
    for (unsigned steps = usefulSteps[walls_[cell]][from.direction]; steps; steps &= steps - 1) {
        int d = std::countr_zero(steps);
        std::size_t next = cell + std::size_t(offsets_[std::size_t(d)]);
        unsigned score = from.score - unsigned(cost(d));
        // A higher score is a shorter path. Equal ones are dropped too, so a cell is queued again
        // only when its path improves.
        if (score <= scores_[next]) continue;
        scores_[next] = score;
        entered_[next] = static_cast<unsigned char>(d);
        push(Entry{score, short(from.x + stepX[d]), short(from.y + stepY[d]), static_cast<unsigned char>(d)}, next);
    }
}

// Visits the whole area with each cell's distance, nearest first.
template <class Visit> void AStar2::flood(GridCell start, Visit&& visit) {
    queue_[0].push_back(newSearch(start));
    // Steps cost at most 7, so 16 lists never mix two distances: an entry at 30 is in list 14, and
    // its neighbours at 35 and 37 go to lists 3 and 5. A full round of empty lists means that
    // nothing is left.
    for (unsigned distance = 0, empty = 0; empty < queue_.size(); ++distance) {
        auto& entries = queue_[distance % queue_.size()];
        empty = entries.empty() ? empty + 1 : 0;
        for (const Entry& entry : entries) {  // step() appends to other lists only
            // A shorter path to this cell was found after the entry was queued.
            if (scores_[at(entry)] != entry.score) continue;
            visit(at(entry), int(distance));
            step(entry,
                 [&](Entry next, std::size_t) { queue_[(fullScore_ - next.score) % queue_.size()].push_back(next); });
        }
        entries.clear();
    }
}

// `estimate` never exceeds the remaining length, and changes by no more than a step's length from one cell to the next.
template <class Estimate> void AStar2::search(GridCell start, GridCell end, Estimate&& estimate) {
    Entry first = newSearch(start);
    // A step adds at most 7 to the path and 7 to the estimate, so new entries are 0 to 14 ahead,
    // and 16 lists are enough.
    unsigned length = unsigned(estimate(first, at(first)));
    queue_[length % queue_.size()].push_back(first);
    for (unsigned empty = 0; empty < queue_.size();) {
        auto& entries = queue_[length % queue_.size()];
        if (entries.empty()) {
            ++length;
            ++empty;
            continue;
        }
        empty = 0;
        // Must be a copy: step() may append to this same list, when a step leads straight towards
        // the end.
        Entry entry = entries.back();  // the latest one is nearest to the end
        entries.pop_back();
        if (scores_[at(entry)] != entry.score) continue;
        // Since the estimate is never too high, the first entry taken for the end has the shortest
        // path.
        if (entry.x == end.x && entry.y == end.y) return;
        step(entry, [&](Entry next, std::size_t cell) {
            queue_[(fullScore_ - next.score + unsigned(estimate(next, cell))) % queue_.size()].push_back(next);
        });
    }
    fail("no way within an area");
}

std::vector<GridCell> AStar2::tracePath(GridCell start, GridCell end) const {
    std::vector<GridCell> way{end};
    // Each step costs at least 5, which bounds the number of cells: a cost of 24 (two diagonal,
    // two straight steps) gives room for 5.
    way.reserve((fullScore_ - scores_[at(end)]) / straightCost + 1);
    while (!(way.back() == start)) {
        int direction = entered_[at(way.back())];
        way.push_back({way.back().x - stepX[direction], way.back().y - stepY[direction]});
    }
    std::reverse(way.begin(), way.end());
    return way;
}

static std::int64_t squaredDistance(GridCell a, GridCell b) {
    std::int64_t x = a.x - b.x, y = a.y - b.y;
    return x * x + y * y;
}
static bool within(GridCell a, GridCell b, int range) { return squaredDistance(a, b) <= std::int64_t(range) * range; }

std::optional<GridCell> AStar2::nearestInRange(GridCell end, int range, GridCell start) const {
    std::optional<GridCell> nearest;
    int area = areaOf(start.x, start.y);
    std::int64_t minDistance = 0;
    for (int y = std::max(end.y - range, 1); y <= std::min(end.y + range, rows_); ++y) {
        for (int x = std::max(end.x - range, 1); x <= std::min(end.x + range, columns_); ++x) {
            GridCell c{x, y};
            // Being in the start's area guarantees that the cell can be reached.
            if (areas_[at(c)] != area || !within(c, end, range)) continue;
            // The distance to the end decides, and the one to the start breaks ties. The latter
            // fits into the lower 32 bits, as it is below 2 * 30000 * 30000 = 1.8e9.
            std::int64_t distance = squaredDistance(c, end) << 32 | squaredDistance(c, start);
            if (!nearest || distance < minDistance) {
                nearest = c;
                minDistance = distance;
            }
        }
    }
    return nearest;
}

// A figure that has landed on a blocked cell can still leave it.
std::optional<std::vector<GridCell>> AStar2::wayOut(GridCell start, GridCell end, int range) {
    if (within(start, end, range)) return std::vector{start};
    std::optional<std::vector<GridCell>> shortest;
    for (int d = 0; d < 8; ++d) {
        GridCell beside{start.x + stepX[d], start.y + stepY[d]};
        if (!isValid(beside.x, beside.y)) continue;
        // pathFind() comes back to wayOut() only for a blocked start, and `beside` is free, so
        // this doesn't recurse further.
        auto way = pathFind(beside, end, range);
        // Compares the number of cells, not the cost; on a tie the lower direction stays.
        if (way && (!shortest || way->size() < shortest->size())) shortest = std::move(way);
    }
    if (shortest) shortest->insert(shortest->begin(), start);
    return shortest;
}

std::optional<std::vector<GridCell>> AStar2::pathFind(GridCell start, GridCell end, int range) {
    if (!inside(start.x, start.y)) return std::nullopt;
    if (!isValid(start.x, start.y)) return wayOut(start, end, range);
    GridCell goal = end;
    // The end is blocked, outside the grid or in another area. With a range of 0 nothing can be
    // found then.
    if (areaOf(end.x, end.y) != areaOf(start.x, start.y)) {
        auto nearest = nearestInRange(end, std::min(range, std::max(columns_, rows_) * 2), start);
        if (!nearest) return std::nullopt;
        goal = *nearest;
    }
    const Distances there = distances_[at(goal)];
    search(start, goal, [&](const Entry& e, std::size_t cell) {
        int x = std::abs(e.x - goal.x), y = std::abs(e.y - goal.y);
        // The length on open ground: 5 columns and 2 rows apart give 25 + 4 = 29, which is three
        // straight and two diagonal steps.
        int estimate = straightCost * std::max(x, y) + (diagonalCost - straightCost) * std::min(x, y);
        const Distances& here = distances_[cell];
        // If a landmark is 100 from here and 160 from the goal, at least 60 remain. This sees
        // walls that the open-ground length ignores. Outside the largest area the differences are
        // 0 and change nothing.
        for (std::size_t k = 0; k < landmarkCount; ++k) estimate = std::max(estimate, std::abs(here[k] - there[k]));
        return estimate;
    });
    std::vector<GridCell> way = tracePath(start, goal);
    if (range > 0) {
        // There is always such a cell, as the goal itself is within range of the end.
        auto near = std::ranges::find_if(way, [&](GridCell c) { return within(c, end, range); });
        way.erase(near + 1, way.end());
    }
    return way;
}

bool AStar2::isFree(Vec2 point) const {
    // Rounding down keeps -0.5 out of column 0, where a plain cast would put it. The bounds are
    // compared as floats, before the casts to int. In cells 30 wide, 65 is in column 3.
    float x = std::floor(point.x / cellSize_.width), y = std::floor(point.y / cellSize_.height);
    return x >= 0 && y >= 0 && x < float(columns_) && y < float(rows_) && isValid(int(x) + 1, int(y) + 1);
}

AStar2::Walk AStar2::pathFindDirection(Vec2 from, Vec2 to, float range, float step) const {
    require(step > 0, "a walk without steps");
    Vec2 line = to - from, reached = from;
    float length = line.length();
    if (length <= range) return {true, from};
    for (int i = 1;; ++i) {
        // The last step is shortened to end exactly at `to`. For a length of 100 and steps of 30
        // the points are 30, 60, 90 and 100; with a range of 15 the walk ends at 90.
        bool last = float(i) * step >= length;
        Vec2 next = last ? to : from + line * (float(i) * step / length);
        if (!isFree(next)) return {false, reached};
        reached = next;
        if (last || (to - next).length() <= range) return {true, reached};
    }
}

AStar2::Walk AStar2::firstPoint(Vec2 from, Vec2 to, float step) const {
    require(step > 0, "a walk without steps");
    Vec2 line = to - from;
    float length = line.length();
    // Begins with `from` itself. `to` is tested after the loop, also when both are the same point.
    for (int i = 0; float(i) * step < length; ++i) {
        Vec2 point = from + line * (float(i) * step / length);
        if (isFree(point)) return {true, point};
    }
    return {isFree(to), to};
}
