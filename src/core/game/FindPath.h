#pragma once
// Ways over a whole map: on foot within an area, by jumps from one area to the next. Points are in pixels of the map.

#include "core/game/MapGround.h"

#include <map>

struct PathPoint {
    bool isJump = false;  // from the point before to this one; else one walks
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

    // With leapsFreely off, as in a maze, he stays in his area: only the map's own leaps lead out of it.
    void initMap(MapGround& map, bool leapsFreely = true);
    bool mayLeap(Vec2 from, Vec2 to) const;

    // The way to a point, or to within `radius` of it. A blocked target is approached as far as one can walk straight.
    // With straightOnly nobody jumps: not while a figure changes.
    Path areaFindPath(Vec2 from, Vec2 to, bool straightOnly = false, float radius = 0);
    Path findPathByDirction(Vec2 from, Vec2 to, float radius = 0);  // straight on, until something is in the way
    std::vector<PathPoint> findPathInDifGroup(Vec2 from, Vec2 to, float radius = 0);
    std::vector<PathPoint> findKeyPointBySite(Vec2 from, Vec2 to);  // start, jumps, target; empty: no way
    Path areaLineFind(Vec2 from, Vec2 to, float radius = 0);        // straight on, jumping over what is in the way
    std::vector<PathPoint> changeToFixelPoint(const std::vector<GridCell>& cells, Vec2 from, Vec2 to) const;

    // Groups or nodes from one to the other, both included; empty when there is no way. The first hop goes where the
    // nearest jump from `at` leads, if that makes the way no longer.
    std::vector<int> dijkstraFixStartWeight(int from, int to, Vec2 at) const;
    static std::vector<int> dijkstra(const Graph& graph, int from, int to);

    std::vector<Vec2> getFlyPath(Vec2 from, Vec2 to) const;  // equal leaps; the last one ends at `to`

    bool findNotValidPoint(Vec2 from, Vec2 to) const;                  // something is in the straight way
    std::optional<Vec2> findLastValidPoint(Vec2 from, Vec2 to) const;  // how far one gets; none: not a step
    Vec2 findValidPointFromTarget2Start(Vec2 from, Vec2 to) const;     // where one can land, from the target back
    Vec2 fixRockerDestPoint(Vec2 from, Vec2 to) const;                 // by joystick: slides along walls
    std::optional<Vec2> findNearestVilidPoint(Vec2 point) const;       // itself, or the middle of a cell beside it

private:
    MapGround& map() const;

    MapGround* map_ = nullptr;
    bool leapsFreely_ = true;
    Graph groupGraph_;
};
