#pragma once
// Ways from map to map, by their exits. Only open maps take part:
// no way leads into a dungeon, out of one or through it.

#include "config/SceneRow.h"
#include "core/game/FindPath.h"

struct RouteStop {  // walk to this point of that map
    int mapId = 0;
    Vec2 point;
    float radius = 0;  // the last stop may be missed by so much
    RECORD(mapId, point, radius)
};

class SceneGraphVo {
public:
    SceneGraphVo();

    // The exit that leads from one map to the other: the nearest to a point, or the first. Null: there is none.
    static const SceneExit* getPortal(int fromMapId, int toMapId, std::optional<Vec2> near = {});

    // For who stands at `at`: an exit of each map that he has to leave, with as few changes as can be. Empty: no way.
    std::vector<RouteStop> spanMapMove(int startMapId, int targetMapId, Vec2 at) const;
    // The same, and then the target itself.
    std::vector<RouteStop> spanMapMoveTarget(int startMapId, int targetMapId, Vec2 at, Vec2 target, float radius) const;

private:
    FindPath::Graph graph_;  // by map ids
};
