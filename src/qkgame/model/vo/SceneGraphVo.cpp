/*
 * Finds a player's way across several maps. The constructor turns the exits in the scene table
 * into a directed graph of open maps; a search over it gives the order of maps, and getPortal()
 * then picks a concrete exit for each step. Costs count maps entered, not distances walked.
 */
#include "qkgame/model/vo/SceneGraphVo.h"

#include "core/utils/Math.h"
#include "qkgame/define/MapDefine.h"

// Null counts as closed, so the result of find() can be passed in unchecked.
static bool isOpenMap(const SceneRow* scene) {
    using namespace BattleDefine;
    static constexpr MapType open[] = {MAP_TYPE_SAFE,           MAP_TYPE_NORMAL,  MAP_TYPE_BOSS,
                                       MAP_TYPE_CROSS_BOSS,     MAP_UNION_BATTLE, MAP_UNION_BATTLE_EVIL,
                                       MAP_UNION_BATTLE_JUSTICE};
    return scene && contains(open, scene->maptype);
}

// A faction's home counts twice, so that no route leads through it: the enemy isn't let in.
static double stepInto(const SceneRow& scene) {
    using namespace BattleDefine;
    // Passing through a home to the map behind it costs 2 + 1 = 3, so a way through one ordinary
    // map, 1 + 1 = 2, is preferred. A home can still be the target.
    return scene.maptype == MAP_UNION_BATTLE_EVIL || scene.maptype == MAP_UNION_BATTLE_JUSTICE ? 2 : 1;
}

SceneGraphVo::SceneGraphVo() {
    for (const SceneRow& scene : conf::scene().rows()) {
        if (!isOpenMap(&scene)) continue;
        for (const SceneExit& exit : scene.exits) {
            const SceneRow* next = conf::scene().find(exit.sid);
            // Several exits to the same map share one edge. An exit in one direction doesn't imply
            // a way back.
            if (exit.sid != scene.id && isOpenMap(next)) graph_[scene.id][exit.sid] = stepInto(*next);
        }
    }
}

const SceneExit* SceneGraphVo::getPortal(int fromMapId, int toMapId, std::optional<Vec2> near) {
    const SceneRow* scene = conf::scene().find(fromMapId);
    if (!scene) return nullptr;
    auto distance = [&](const SceneExit& exit) {
        return near ? Math::distanceWithNoSqrt(*near, {exit.posx, exit.posy}) : 0;
    };
    const SceneExit* nearest = nullptr;
    for (const SceneExit& exit : scene->exits) {
        // Without `near` each distance is 0, and the strict comparison keeps the first match.
        // Squared distances are enough to compare.
        if (exit.sid == toMapId && (!nearest || distance(exit) < distance(*nearest))) nearest = &exit;
    }
    return nearest;
}

std::vector<RouteStop> SceneGraphVo::spanMapMove(int startMapId, int targetMapId, Vec2 at) const {
    std::vector<int> maps = FindPath::dijkstra(graph_, startMapId, targetMapId);
    std::vector<RouteStop> route;
    for (std::size_t i = 1; i < maps.size(); ++i) {
        // Each edge of the graph was made from such an exit, so getPortal() finds one for
        // neighbouring maps of the route.
        const SceneExit& exit = *getPortal(maps[i - 1], maps[i], at);
        route.push_back({maps[i - 1], {exit.posx, exit.posy}});
        // The next exit is chosen from where this one puts the player down, not from where he
        // started.
        at = {exit.tx, exit.ty};
    }
    return route;
}

std::vector<RouteStop> SceneGraphVo::spanMapMoveTarget(int startMapId, int targetMapId, Vec2 at, Vec2 target,
                                                       float radius) const {
    std::vector<RouteStop> route = spanMapMove(startMapId, targetMapId, at);
    // An empty route has two meanings. On the same map the target becomes the only stop; with no
    // route the result stays empty.
    if (!route.empty() || startMapId == targetMapId) route.push_back({targetMapId, target, radius});
    return route;
}
