#pragma once
// Takes the main player to a point on another map: to the exit of this one, and on each new map on to the next. After a
// flight by flying shoes it walks the last stretch. It outlives the maps; a map that isn't on the route ends the route.

#include "platform/base/Call.h"
#include "qkgame/model/vo/SceneGraphVo.h"

class SceneView;

class MainPlayerMapMover {
public:
    explicit MainPlayerMapMover(SceneView& view) : view_(view) {}

    bool moveTo(int mapId, Vec2 to, float radius, Call<void()> onArrive);  // false: no exits lead there
    void flyTo(int mapId, Vec2 to, float radius, Call<void()> onArrive);
    bool moveToNextPos();  // on entering a map; false: the route doesn't go on here
    void clearMove();      // a walk that has begun on this map goes on
    bool isMapMoving() const { return !routeList_.empty(); }
    bool awaitsNextMap() const;  // the server has been asked for it

private:
    void begin(std::vector<RouteStop> route, Call<void()> onArrive);
    void arrive();

    SceneView& view_;
    std::vector<RouteStop> routeList_;
    std::size_t routeIndex_ = 0;  // of the next stop
    int routeNumber_ = 0;         // tells the end of this route from that of an earlier one
    bool awaitsNextMap_ = false;
    Call<void()> reachCallback_;
};
