#pragma once
// Routes from map to map through their exits. Only open maps take part.

#include "config/SceneRow.h"
#include "core/game/FindPath.h"

struct RouteStop {
    int mapId = 0;
    Vec2 point;
    float radius = 0;  // the player may stop this far from `point`
    RECORD(mapId, point, radius)
};

class SceneGraphVo {
public:
    SceneGraphVo();

    // The exit that leads from one map to the other: the nearest to `near`, or the first. Null: there is none.
    static const SceneExit* getPortal(int fromMapId, int toMapId, std::optional<Vec2> near = {});

    // For a player at `at`: an exit of each map that he has to leave, with as few changes of map as possible. Empty: no
    // route, or already there.
    std::vector<RouteStop> spanMapMove(int startMapId, int targetMapId, Vec2 at) const;
    // The same, with the target itself as the last stop.
    std::vector<RouteStop> spanMapMoveTarget(int startMapId, int targetMapId, Vec2 at, Vec2 target, float radius) const;

private:
    FindPath::Graph graph_;  // its nodes are map ids
};
