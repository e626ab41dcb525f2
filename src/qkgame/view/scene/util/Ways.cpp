#include "qkgame/view/scene/util/Ways.h"

#include "core/utils/Math.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/view/scene/util/SceneUtil.h"

static constexpr float stepOutOfWall = 45;  // from deeper inside he jumps

// The finder goes from cell to cell, and who followed it would turn at each. This is the last of its points that one
// walks to in a straight line from the given one.
static std::size_t endOfStretch(const std::vector<PathPoint>& points, std::size_t start) {
    std::size_t end = start + 1;
    if (points[end].isJump) return end;
    while (end + 1 < points.size() && !points[end + 1].isJump &&
           !findPathUtil().findNotValidPoint(points[start].point, points[end + 1].point))
        ++end;
    return end;
}

Way findWay(Vec2 from, Vec2 to, float radius) {
    Vec2 start = SceneUtil::findNearestAttainable(from).value_or(from);
    auto [reaches, points] = findPathUtil().areaFindPath(start, to, false, radius);
    Way way{reaches};
    if (points.empty() && start != to) return way;

    auto add = [&](Vec2 point, bool isJump) {
        way.path.push_back({point, isJump ? StateConsts::MoveType::Jump : StateConsts::MoveType::Move});
    };
    add(start, Math::distance(from, start) > stepOutOfWall);
    for (std::size_t i = 0; i + 1 < points.size();) {
        i = endOfStretch(points, i);
        add(points[i].point, points[i].isJump);
    }
    return way;
}

Vec2 findRockerStep(Vec2 from, Vec2 aim) {
    Vec2 start = SceneUtil::findNearestAttainable(from).value_or(from);
    return SceneUtil::offTheEdge(start == from ? findPathUtil().fixRockerDestPoint(from, aim) : start);
}

MovePath flightPath(Vec2 from, Vec2 to) {
    Size map = SceneUtil::getMapSize();
    auto onMap = [&](Vec2 at) { return Vec2{std::clamp(at.x, 0.f, map.width), std::clamp(at.y, 0.f, map.height)}; };
    from = onMap(from);
    to = SceneUtil::findNearestAttainable(onMap(to)).value_or(from);
    MovePath path;
    for (Vec2 leapEnd : findPathUtil().getFlyPath(from, to)) path.push_back({leapEnd, StateConsts::MoveType::Fly});
    return path;
}
