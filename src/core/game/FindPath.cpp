/*
 * Turns two points of a map into a way of walked and jumped points. The map's cells belong to
 * numbered groups: within a group a straight walk is tried before a search over cells, and between
 * groups a figure that leaps freely follows jump links along a shortest route over a graph of
 * groups. initMap builds this graph and must come first, since the searches use the map it keeps.
 * The last methods answer simpler questions about straight lines and single points.
 */
#include "core/game/FindPath.h"

#include "core/game/MapConsts.h"
#include "core/utils/Math.h"

#include <set>

using BattleDefine::ROLE_CHECK_STEP_LENGTH;
using BattleDefine::ROLE_JUMP_LENGTH;

static constexpr float jumpSquared = float(ROLE_JUMP_LENGTH) * ROLE_JUMP_LENGTH;

// Groups count from 1, and links within a group are left out. The map is kept by pointer, so it
// must outlive the searches; if its links change, this must run again.
void FindPath::initMap(MapGround& map, bool leapsFreely) {
    map_ = &map;
    leapsFreely_ = leapsFreely;
    groupGraph_.clear();
    for (int group = 1; group <= map.maxGroup(); ++group) {
        for (const JumpLink& jump : map.jumpsOf(group))
            if (jump.group != group) groupGraph_[group][jump.group] = 1;
    }
}

MapGround& FindPath::map() const {
    require(map_, "a way without a map");
    return *map_;
}

bool FindPath::mayJump(Vec2 from, Vec2 to) const {
    return leapsFreely_ ||
           map().getGridGroup(map().getGridByPixel(from)) == map().getGridGroup(map().getGridByPixel(to));
}

FindPath::Path FindPath::areaFindPath(Vec2 from, Vec2 to, bool straightOnly, float radius) {
    if (from == to) return {};
    GridCell start = map().getGridByPixel(from), end = map().getGridByPixel(to);
    if (start == end) return {true, {{false, from}, {false, to}}};
    int startGroup = map().getGridGroup(start), endGroup = map().getGridGroup(end);
    if (endGroup == 0) return findPathByDirction(from, to, radius);
    if (startGroup != 0 && startGroup != endGroup) {
        if (straightOnly || !leapsFreely_) return findPathByDirction(from, to, radius);
        return {true, findPathInDifGroup(from, to, radius)};
    }
    Path straight = findPathByDirction(from, to, radius);
    if (straight.ok) return straight;
    auto cells = map().paths().pathFind(start, end, map().getGridRangeByPixelRange(radius));
    if (!cells) return {};
    return {true, changeToFixelPoint(*cells, from, to)};
}

FindPath::Path FindPath::findPathByDirction(Vec2 from, Vec2 to, float radius) {
    auto walk = map().paths().pathFindDirection(from, to, radius, ROLE_CHECK_STEP_LENGTH);
    return {walk.reached, {{false, from}, {false, walk.point}}};
}

std::vector<PathPoint> FindPath::changeToFixelPoint(const std::vector<GridCell>& cells, Vec2 from, Vec2 to) const {
    std::vector<PathPoint> points;
    points.reserve(cells.size());
    for (GridCell cell : cells) points.push_back({false, map().getPixelByGrid(cell)});
    // Cells give only coarse points, so the ends get the exact ones. A search with a range may
    // stop in another cell than the target's; its last point then stays as it is.
    if (cells.size() > 1) points.front().point = from;
    if (!cells.empty() && cells.back() == map().getGridByPixel(to)) points.back().point = to;
    return points;
}

std::vector<PathPoint> FindPath::findPathInDifGroup(Vec2 from, Vec2 to, float radius) {
    if (Math::distanceWithNoSqrt(from, to) <= jumpSquared) return {{false, from}, {true, to}};
    std::vector<PathPoint> keys = findKeyPointBySite(from, to);
    if (keys.empty()) return areaLineFind(from, to, radius).points;
    std::vector<PathPoint> path{keys[0]};
    for (std::size_t i = 1; i < keys.size(); ++i) {
        Vec2 last = path.back().point;
        GridCell start = map().getGridByPixel(last), end = map().getGridByPixel(keys[i].point);
        if (!keys[i].isJump && !(start == end)) {
            // Only the last stretch may stop within the radius; before a jump the walk must lead
            // to the link's own cell.
            int range = i + 1 == keys.size() ? map().getGridRangeByPixelRange(radius) : 0;
            auto cells = map().paths().pathFind(start, end, range);
            std::vector<PathPoint> walk;
            if (cells) walk = changeToFixelPoint(*cells, last, keys[i].point);
            if (walk.size() > 1) {
                // The walk's first point equals the path's last, so it is skipped.
                path.insert(path.end(), walk.begin() + 1, walk.end());
                continue;
            }
        }
        path.push_back(keys[i]);
    }
    return path;
}

// Three groups on the route give six points: the start, then twice a walk to a link and a jump
// over it, and the target.
std::vector<PathPoint> FindPath::findKeyPointBySite(Vec2 from, Vec2 to) {
    int start = map().getGridGroup(map().getGridByPixel(from)), end = map().getGridGroup(map().getGridByPixel(to));
    std::vector<int> route = dijkstraFixStartWeight(start, end, from);
    if (route.empty()) return {};
    std::vector<PathPoint> keys{{false, from}};
    for (std::size_t hop = 1; hop < route.size(); ++hop) {
        // The last of several hops also counts the distance from the landing to the target; with a
        // single hop only the way to the link counts.
        bool last = hop + 1 == route.size() && route.size() > 2;
        const JumpLink* nearest = nullptr;
        float min = 0;
        for (const JumpLink& jump : map().jumpsOf(route[hop - 1])) {
            if (jump.group != route[hop]) continue;
            float cost = Math::distanceWithNoSqrt(keys.back().point, jump.from);
            if (last) cost += Math::distanceWithNoSqrt(jump.to, to);
            if (!nearest || cost < min) {
                nearest = &jump;
                min = cost;
            }
        }
        // nearest is set here, because each step of the route is an edge that initMap made from
        // such a link.
        keys.push_back({false, nearest->from});
        keys.push_back({true, nearest->to});
    }
    keys.push_back({false, to});
    return keys;
}

std::vector<int> FindPath::dijkstraFixStartWeight(int from, int to, Vec2 at) const {
    auto* steps = findIn(groupGraph_, from);
    if (!steps) return {};
    if (steps->contains(to)) return {from, to};
    std::vector<std::pair<float, int>> nearest;  // each group's nearest jump
    for (auto& [group, weight] : *steps) {
        float min = std::numeric_limits<float>::max();
        for (const JumpLink& jump : map().jumpsOf(from)) {
            if (jump.group == group) min = std::min(min, Math::distanceWithNoSqrt(at, jump.from));
        }
        nearest.push_back({min, group});
    }
    std::sort(nearest.begin(), nearest.end());
    Graph graph = groupGraph_;
    for (std::size_t rank = 0; rank < nearest.size(); ++rank) {  // weights below 2: a way with fewer jumps wins
        // Three neighbours get 1.25, 1.5 and 1.75, the nearest first, and the other edges weigh 1.
        // Two hops thus cost less than 3, and three hops more than 3.
        graph[from][nearest[rank].second] = 1 + double(rank + 1) / double(nearest.size() + 1);
    }
    return dijkstra(graph, from, to);
}

std::vector<int> FindPath::dijkstra(const Graph& graph, int from, int to) {
    std::map<int, std::pair<double, int>> reached{{from, {0, from}}};  // the distance, and the previous node
    std::set<std::pair<double, int>> open{{0, from}};
    while (!open.empty()) {
        auto [distance, node] = *open.begin();
        open.erase(open.begin());
        // The node with the least distance is taken first, so the target's distance is final here.
        if (node == to) break;
        auto* steps = findIn(graph, node);
        if (!steps) continue;
        for (auto [next, length] : *steps) {
            auto [known, isNew] = reached.try_emplace(next, distance + length, node);
            if (!isNew) {
                if (known->second.first <= distance + length) continue;
                // The set is sorted by distance, so the old entry can be found only under its old
                // distance, before that is overwritten.
                open.erase({known->second.first, next});
                known->second = {distance + length, node};
            }
            open.insert({distance + length, next});
        }
    }
    if (!reached.contains(to)) return {};
    std::vector<int> route{to};
    while (route.back() != from) route.push_back(reached[route.back()].second);
    std::reverse(route.begin(), route.end());
    return route;
}

// Samples the straight line and turns a stretch that can't be stood on into a jump. It ends with
// ok false at a gap wider than a jump.
FindPath::Path FindPath::areaLineFind(Vec2 from, Vec2 to, float radius) {
    Path path{false, {{false, from}}};
    float distance = Math::distance(from, to);
    if (distance <= ROLE_JUMP_LENGTH) {
        path.points.push_back({true, to});
        path.ok = true;
        return path;
    }
    Vec2 step = (to - from) * (ROLE_CHECK_STEP_LENGTH / distance), sample = from, kept = from;
    int samples = int(distance / ROLE_CHECK_STEP_LENGTH);
    bool gap = false;
    for (int i = 1; i <= samples; ++i) {
        sample = {float(Math::round(sample.x + step.x)), float(Math::round(sample.y + step.y))};
        if (!map().isPixelAttainable(sample)) {
            gap = true;
            continue;
        }
        // kept is the last sample that could be stood on, so this measures the gap to be jumped.
        if (Math::distanceWithNoSqrt(kept, sample) > jumpSquared) break;
        path.ok = i == samples || Math::distanceWithNoSqrt(sample, to) < radius * radius;
        if (path.ok && i < samples) break;
        // If the step were 20, a distance of 250 would give 12 samples; the last lies at about
        // 240, and the target itself takes its place.
        Vec2 point = i == samples ? to : Vec2{std::ceil(sample.x), std::ceil(sample.y)};
        path.points.push_back({std::exchange(gap, false), point});
        kept = sample;
    }
    return path;
}

// If the limit were 300, a distance of 1001 would give 4 leaps: three of 250, and a last one of
// 251 that takes up the rounding. The start isn't in the list, and equal points give the target
// alone.
std::vector<Vec2> FindPath::getFlyPath(Vec2 from, Vec2 to) const {
    float distance = Math::distance(from, to);
    int leaps = int(std::ceil(distance / BattleDefine::MAP_FLY_JUMP_LENGHT));
    float leap = std::floor(distance / float(leaps));
    std::vector<Vec2> points;
    for (int i = 1; i < leaps; ++i) points.push_back(Math::getDistantPoint2(from, to, leap * float(i)));
    points.push_back(to);
    return points;
}

bool FindPath::findNotValidPoint(Vec2 from, Vec2 to) const {
    return !map().paths().pathFindDirection(from, to, 0, ROLE_CHECK_STEP_LENGTH).reached;
}

std::optional<Vec2> FindPath::findLastValidPoint(Vec2 from, Vec2 to) const {
    Vec2 point = map().paths().pathFindDirection(from, to, 0, ROLE_CHECK_STEP_LENGTH / 2).point;
    return point == from ? std::nullopt : std::optional(point);
}

Vec2 FindPath::findValidPointFromTarget2Start(Vec2 from, Vec2 to) const {
    // The arguments are swapped: the search runs from the target back to the start, so it meets
    // points near the target first.
    return map().paths().firstPoint(to, from, ROLE_CHECK_STEP_LENGTH).point;
}

// Lets a figure slide along a wall: it walks up to the wall, tests on which side the wall is, and
// spends the rest of the way along it.
Vec2 FindPath::fixRockerDestPoint(Vec2 from, Vec2 to) const {
    if (!map().isPixelAttainable(from)) return from;
    auto walk = map().paths().pathFindDirection(from, to, 0, ROLE_CHECK_STEP_LENGTH);
    Vec2 rest = to - walk.point;
    float length = rest.length();
    if (walk.reached || length == 0) return walk.point;
    Vec2 probe = walk.point + rest * (float(ROLE_CHECK_STEP_LENGTH - 1) / 2 / length);
    if (map().isPixelAttainable(probe)) return probe;
    GridCell here = map().getGridByPixel(walk.point), there = map().getGridByPixel(probe);
    // Keeps the full length and only the sign of the part: a rest of (-3, 4) becomes (-5, 0) under
    // a wall above.
    auto along = [&](float part) { return part == 0 ? 0 : std::copysign(length, part); };
    if (here.y != there.y) rest = {along(rest.x), 0};  // the wall is above or below
    else if (here.x != there.x) rest = {0, along(rest.y)};
    return map().paths().pathFindDirection(walk.point, walk.point + rest, 0, ROLE_CHECK_STEP_LENGTH).point;
}

std::optional<Vec2> FindPath::findNearestVilidPoint(Vec2 point) const {
    if (map().isPixelAttainable(point)) return point;
    GridCell cell = map().getGridByPixel(point);
    // The first cell with a group wins, so the order matters: diagonals come before the sides.
    // Cells farther away aren't tried.
    for (auto [x, y] : {GridCell{1, 1}, {-1, 1}, {1, -1}, {-1, -1}, {1, 0}, {0, 1}, {-1, 0}, {0, -1}}) {
        GridCell beside{cell.x + x, cell.y + y};
        if (map().getGridGroup(beside)) return map().getPixelByGrid(beside);
    }
    return std::nullopt;
}
