// Where the jump button takes the main player: a whole jump further, or as far as there is ground to land on.

#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/model/vo/SceneInfoVo.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"
#include "qkgame/view/scene/util/SceneUtil.h"

namespace MainPlayerStateUtil {

static constexpr float landingMargin = 50;  // pixels from the map's right and upper edge

// By direction. Figures that look along a diagonal are drawn at 64 degrees from the vertical.
static constexpr float sin64 = 0.898794f, cos64 = 0.438371f;
static constexpr Vec2 facingVectors[] = {{0, 0},  {0, 1},           {sin64, cos64}, {1, 0},         {sin64, -cos64},
                                         {0, -1}, {-sin64, -cos64}, {-1, 0},        {-sin64, cos64}};

static Vec2 wholeJumpAlong(Vec2 vector) {
    float length = getPlayerIsJump() ? BattleConsts::ROLE_JUMP_LENGTH2 : BattleConsts::ROLE_JUMP_LENGTH;
    return getPlayerPosition() + vector * (length / vector.length());
}

static Vec2 clampToMap(Vec2 point) {
    Size map = SceneUtil::getMapSize();
    return {std::min(std::max(std::floor(point.x), 0.0f), map.width - landingMargin),
            std::min(std::max(std::floor(point.y), 0.0f), map.height - landingMargin)};
}

Vec2 getPlayerJumpPointByPt(Vec2 towards) { return getPlayerJumpPointByDirVector(towards - getPlayerPosition()); }

Vec2 getPlayerJumpPointByDir() {
    const MainPlayerSo* player = sceneView() ? sceneView()->getMainPlayer() : nullptr;
    return player ? getPlayerJumpPointByDirVector(facingVectors[player->getDirStateConst()]) : Vec2{};
}

// A point on a cell's border belongs to the cell in which the path finder and the server look.
static bool canLandAt(Vec2 point) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    return map && map->getMapFindpathData().isPixelAttainable(point);
}

Vec2 getPlayerJumpPointByDirVector(Vec2 vector) {
    if (vector == Vec2{}) return getPlayerJumpPointByDir();
    Vec2 here = getPlayerPosition();
    Vec2 landing = wholeJumpAlong(vector);
    if (!canLandAt(landing)) landing = findPathUtil().findValidPointFromTarget2Start(here, landing);
    return clampToMap(canLandAt(landing) ? landing : here);
}

}
