#include "qkgame/view/scene/mainPlayer/MainPlayerMapMover.h"

#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

bool MainPlayerMapMover::moveTo(int mapId, Vec2 to, float radius, Call<void()> onArrive) {
    Vec2 from = view_.getMainPlayer()->getPosition();
    begin(sceneModel().getSceneGraph().spanMapMoveTarget(sceneModel().getCurSceneId(), mapId, from, to, radius),
          std::move(onArrive));
    return moveToNextPos();
}

void MainPlayerMapMover::flyTo(int mapId, Vec2 to, float radius, Call<void()> onArrive) {
    SceneMessageSender::sendFlyScene(BattleDefine::FLY_MAP_TYPE_SHOSE, mapId, to, BattleDefine::BUY_TYPE_NO);
    begin({{mapId, to, radius}}, std::move(onArrive));
    awaitsNextMap_ = true;
}

void MainPlayerMapMover::begin(std::vector<RouteStop> route, Call<void()> onArrive) {
    routeList_ = std::move(route);
    routeIndex_ = 0;
    awaitsNextMap_ = false;
    reachCallback_ = isMapMoving() ? std::move(onArrive) : Call<void()>();
    ++routeNumber_;
}

void MainPlayerMapMover::clearMove() { begin({}, {}); }

// The flag alone isn't enough: if the player is stunned or dies while landing on the next map, nothing resets it.
bool MainPlayerMapMover::awaitsNextMap() const {
    return awaitsNextMap_ && routeList_[routeIndex_].mapId != sceneModel().getCurSceneId();
}

bool MainPlayerMapMover::moveToNextPos() {
    if (routeIndex_ >= routeList_.size()) return false;
    RouteStop stop = routeList_[routeIndex_++];
    if (stop.mapId != sceneModel().getCurSceneId()) {
        clearMove();
        return false;
    }
    awaitsNextMap_ = false;
    view_.playerMoveTo(stop.point, [this, route = routeNumber_] {
        if (route == routeNumber_) arrive();
    }, stop.radius);
    return true;
}

// The callback may start another route, so this one is cleared first.
void MainPlayerMapMover::arrive() {
    awaitsNextMap_ = routeIndex_ < routeList_.size();  // true: the player stands in an exit
    if (awaitsNextMap_) return;
    Call<void()> onArrive = reachCallback_;
    clearMove();
    onArrive();
}
