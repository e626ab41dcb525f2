#include "qkgame/model/util/FindPathUtil.h"

#include "core/utils/Math.h"
#include "qkgame/model/SceneModel.h"

static constexpr float stepOutOfWall = 45;  // pixels; from deeper inside a wall the player jumps out

// The last point that can be reached in a straight line from the given one. The finder goes from cell to cell, and a
// hero who followed it would turn at each.
static std::size_t endOfStraightLine(const std::vector<PathPoint>& points, std::size_t start) {
    std::size_t end = start + 1;
    if (points[end].isJump) return end;
    while (end + 1 < points.size() && !points[end + 1].isJump &&
           !findPathUtil().findNotValidPoint(points[start].point, points[end + 1].point))
        ++end;
    return end;
}

FindPath::Path findWay(Vec2 from, Vec2 to, float radius, bool mayJump) {
    Vec2 start = findNearestAttainable(from).value_or(from);
    FindPath::Path found = findPathUtil().areaFindPath(start, to, !mayJump, radius);
    bool isStuck = !found.ok && !found.points.empty() && found.points.back().point == start;
    // The player stands beside a wall, and the goal is inside it: he goes to the free ground nearest to the goal.
    if (isStuck) found = findPathUtil().areaFindPath(start, findNearestAttainable(to).value_or(to), !mayJump, radius);
    if (found.points.empty() && start != to) return found;
    FindPath::Path way{found.ok, {{Math::distance(from, start) > stepOutOfWall, start}}};
    for (std::size_t i = 0; i + 1 < found.points.size();) {
        i = endOfStraightLine(found.points, i);
        way.points.push_back(found.points[i]);
    }
    return way;
}

std::optional<Vec2> findNearestAttainable(Vec2 point) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    if (!map) return {};
    MapGround& ground = map->getMapFindpathData();
    if (ground.isPixelAttainable(point)) return point;

    std::optional<Vec2> nearest;
    for (int row = 1; row <= ground.map().rows; ++row) {
        for (int column = 1; column <= ground.map().columns; ++column) {
            if (!ground.paths().isValid(column, row)) continue;
            Vec2 middle = ground.getPixelByGrid({column, row});
            if (!nearest || Math::distanceWithNoSqrt(middle, point) < Math::distanceWithNoSqrt(*nearest, point))
                nearest = middle;
        }
    }
    return nearest;
}
