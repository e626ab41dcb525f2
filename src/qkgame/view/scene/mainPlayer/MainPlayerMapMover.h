#pragma once
// Takes the main player to a point on another map: to an exit of this map, and on each new map to the next exit. After
// a flight he walks the last part. A map that isn't on the route ends the route.

#include "platform/base/Call.h"
#include "qkgame/model/vo/SceneGraphVo.h"

class SceneView;

class MainPlayerMapMover {
public:
    explicit MainPlayerMapMover(SceneView& view) : view_(view) {}

    bool moveTo(int mapId, Vec2 to, float radius, Call<void()> onArrive);  // false: no exits lead there
    void flyTo(int mapId, Vec2 to, float radius, Call<void()> onArrive);
    bool moveToNextPos();  // call it on entering a map; false: the route doesn't go on here
    void clearMove();      // ends the route; a walk that has begun on this map continues
    bool isMapMoving() const { return !routeList_.empty(); }
    bool awaitsNextMap() const;  // the server has been asked for the next map

private:
    void begin(std::vector<RouteStop> route, Call<void()> onArrive);
    void arrive();

    SceneView& view_;
    std::vector<RouteStop> routeList_;
    std::size_t routeIndex_ = 0;  // the next stop in routeList_
    int routeNumber_ = 0;         // distinguishes the end of this route from that of an earlier one
    bool awaitsNextMap_ = false;
    Call<void()> reachCallback_;
};
