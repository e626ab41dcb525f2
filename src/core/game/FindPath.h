#pragma once
// Finds paths over a whole map: on foot within an area (group), by jumps to the next. Points are in pixels of the map.

#include "core/game/MapGround.h"

#include <map>

struct PathPoint {
    bool isJump = false;  // false: the player walks here
    Vec2 point;
    RECORD(isJump, point)
};

class FindPath {
public:
    struct Path {
        bool ok = false;
        std::vector<PathPoint> points;  // the first is the start
    };
    using Graph = std::map<int, std::map<int, double>>;  // graph[from][to]: how long the step is

    // Without leapsFreely, as in a maze, the player can leave his area only by the map's own jumps.
    void initMap(MapGround& map, bool leapsFreely = true);
    bool mayJump(Vec2 from, Vec2 to) const;

    // The way to a point, or to within `radius` of it. A blocked target is approached as far as a straight walk leads.
    // straightOnly, for a transformed player: another area is approached in a straight line, without jumps.
    Path areaFindPath(Vec2 from, Vec2 to, bool straightOnly = false, float radius = 0);
    Path findPathByDirction(Vec2 from, Vec2 to, float radius = 0);  // a straight walk, up to the first obstacle
    std::vector<PathPoint> findPathInDifGroup(Vec2 from, Vec2 to, float radius = 0);
    std::vector<PathPoint> findKeyPointBySite(Vec2 from, Vec2 to);  // start, jumps, target; empty: no way
    Path areaLineFind(Vec2 from, Vec2 to, float radius = 0);        // a straight way, with jumps over obstacles
    std::vector<PathPoint> changeToFixelPoint(const std::vector<GridCell>& cells, Vec2 from, Vec2 to) const;

    // The groups or nodes on the way, with both ends; empty: no way. If several ways have equally many jumps,
    // dijkstraFixStartWeight() takes the one whose first jump is nearest to `at`.
    std::vector<int> dijkstraFixStartWeight(int from, int to, Vec2 at) const;
    static std::vector<int> dijkstra(const Graph& graph, int from, int to);

    std::vector<Vec2> getFlyPath(Vec2 from, Vec2 to) const;  // equal jumps; the last one ends at `to`

    bool findNotValidPoint(Vec2 from, Vec2 to) const;  // an obstacle lies on the straight line
    // The last point before an obstacle on the straight line; none: the first step is blocked.
    std::optional<Vec2> findLastValidPoint(Vec2 from, Vec2 to) const;
    // Of the places on the line where a jump can land, the nearest to the target.
    Vec2 findValidPointFromTarget2Start(Vec2 from, Vec2 to) const;
    Vec2 fixRockerDestPoint(Vec2 from, Vec2 to) const;            // for the joystick: slides along walls
    std::optional<Vec2> findNearestVilidPoint(Vec2 point) const;  // the point itself, or the middle of a cell beside it

private:
    MapGround& map() const;

    MapGround* map_ = nullptr;
    bool leapsFreely_ = true;
    Graph groupGraph_;
};
