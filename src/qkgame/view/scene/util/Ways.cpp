/*
 * Turns what the path finder returns into points that an actor can follow, each tagged with its
 * kind of movement. Unattainable ends are replaced by the nearest attainable point, if there is
 * one.
 */
#include "qkgame/view/scene/util/Ways.h"

#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/view/scene/util/SceneUtil.h"

MovePath walkPath(const FindPath::Path& way) {
    MovePath path;
    for (const PathPoint& point : way.points) {
        path.push_back({point.point, point.isJump ? StateConsts::MoveType::Jump : StateConsts::MoveType::Move});
    }
    return path;
}

Vec2 findRockerStep(Vec2 from, Vec2 aim) {
    // An unattainable `from` makes that nearest point the whole step, and `aim` is ignored until
    // the actor stands on attainable ground.
    Vec2 start = findNearestAttainable(from).value_or(from);
    return SceneUtil::keepOffTheEdge(start == from ? findPathUtil().fixRockerDestPoint(from, aim) : start);
}

MovePath flightPath(Vec2 from, Vec2 to) {
    Size map = SceneUtil::getMapSize();
    auto onMap = [&](Vec2 at) { return Vec2{std::clamp(at.x, 0.f, map.width), std::clamp(at.y, 0.f, map.height)}; };
    from = onMap(from);
    to = findNearestAttainable(onMap(to)).value_or(from);
    MovePath path;
    for (Vec2 jumpEnd : findPathUtil().getFlyPath(from, to)) path.push_back({jumpEnd, StateConsts::MoveType::Fly});
    return path;
}
