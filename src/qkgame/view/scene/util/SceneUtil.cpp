/*
 * Answers questions about the current map: its size, which points can be walked on, and where its
 * picture belongs on the screen. The map comes from the scene model at each call, so nothing here
 * outlives a change of map.
 */
#include "qkgame/view/scene/util/SceneUtil.h"

#include "core/base/Stage.h"
#include "core/game/MapUtil.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/vo/SceneInfoVo.h"

static MapGround* currentGround() {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    return map ? &map->getMapFindpathData() : nullptr;
}

Vec2 SceneUtil::getSceneCenterByMainPlayerPos(Vec2 player) { return player - Vec2{0, BattleDefine::MAP_CAMER_OFFSETY}; }

Vec2 SceneUtil::changeRolePositionToMapPostiton(const SceneInfoVo& map, Vec2 player) {
    return MapUtil::mapPosition(map.getMapConfig(), player, stage().winSize());
}

Vec2 SceneUtil::keepShakeOnMap(Vec2 layerPos, Vec2 shake) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    if (!map) return shake;
    Size size = getMapSize();
    // The picture moves against the player, so his upper right corner gives the lowest position
    // and the lower left one the highest. If the layer is already at its lowest x, min.x is 0 and
    // the shake can only go right.
    Vec2 min = changeRolePositionToMapPostiton(*map, {size.width, size.height}) - layerPos;
    Vec2 max = changeRolePositionToMapPostiton(*map, {0, 0}) - layerPos;
    return {std::clamp(shake.x, min.x, max.x), std::clamp(shake.y, min.y, max.y)};
}

GridCell SceneUtil::getGridByPixel(Vec2 point) { return MapUtil::getGridByPixel(point); }

bool SceneUtil::isPixelAttainable(Vec2 point) {
    GridCell cell = getGridByPixel(point);
    return currentGround() && currentGround()->paths().isValid(cell.x, cell.y);
}

Size SceneUtil::getMapSize() {
    MapGround* ground = currentGround();
    return ground ? Size{float(ground->map().width), float(ground->map().height)} : Size{};
}

Vec2 SceneUtil::keepOffTheEdge(Vec2 at) {
    constexpr float margin = 30;
    Size map = getMapSize();
    // The lower margin is applied last and wins on a tiny map. With a width of 1000, x = 990
    // becomes 970; with a width of 40 or without a map, the result is 30.
    return {std::max(margin, std::min(at.x, map.width - margin)),
            std::max(margin, std::min(at.y, map.height - margin))};
}
