/*
 * Answers whether the main player may fly, and if not, why. An empty result permits the flight; a
 * value is a refusal, with the number of its message. whyNotFly tests the present map and a target
 * map in general, while whyNotFlyTo also weighs the landing point, the distance and the player's
 * own condition. The first reason found wins, so the order of the tests decides which message
 * appears.
 */
#include "core/game/MapUtil.h"
#include "core/utils/Math.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"

namespace MainPlayerStateUtil {

enum FlyRefusal {
    // Zero is a refusal too: ask whether the result has a value, not whether it is nonzero.
    refusedSilently = 0,
    textRedName = 12,
    textNoRightToFly = 115,
    textInFight = 801,
    textNoShoesHere = texts::cannotGoFromHere,
    textLevelTooLow = 12516,
    textNoLandingThere = 70820,
    textNoGroundThere = 70821,
    textEscorting = texts::notWhileEscorting,
};

std::optional<int> whyNotFly(int targetMapId) {
    if (getPlayerIsConvoying()) return textEscorting;
    bool isOpenWorld = MapTypeUtil::isInSafeMap() || MapTypeUtil::isInNormalMap();
    if (!SceneModel::getMapCanUseFlyShose(master().getCurMapId()) || !isOpenWorld) return textNoShoesHere;
    if (targetMapId > 0 && !SceneModel::getMapCanFlyIn(targetMapId)) return textNoLandingThere;
    return {};
}

std::optional<int> whyNotFlyTo(Vec2 to, std::optional<int> mapId) {
    if (getPlayerIsConvoying()) return refusedSilently;

    int here = master().getCurMapId();
    bool staysOnMap = mapId.value_or(here) == here;
    // Without a map id the comparison is false, so the ground isn't tested.
    bool hasNoGround = mapId == here && !MapUtil::isPixelAttainable(here, to);
    if (staysOnMap && Math::distance(getPlayerPosition(), to) < BattleConsts::ROLE_MAP_FLY_DISTANCE)
        return hasNoGround ? textNoGroundThere : refusedSilently;
    if (staysOnMap && here == MapConsts::ZhongNanShanID) return refusedSilently;
    if (!SceneModel::getMapCanUseFlyShose(here)) return textNoShoesHere;

    // An empty mapId compares as less than 0, so it names no target map, and neither does 0.
    bool hasTargetMap = mapId > 0;
    if (hasTargetMap && !SceneModel::getMapCanFlyIn(*mapId)) return textNoLandingThere;
    if (hasTargetMap && !SceneModel::getMapLevEnough(*mapId)) return textLevelTooLow;
    if (hasNoGround) return textNoGroundThere;
    if (staysOnMap && !getPlayerVipCanFly()) return textNoRightToFly;

    bool redNameMayFly = hasTargetMap && (MapTypeUtil::isInBoss() || MapTypeUtil::isInCrossBoss());
    if (getPlayerIsRedNameState() && !redNameMayFly) return textRedName;
    if (getPlayerIsInPkState()) return textInFight;
    return {};
}

bool getPlayerVipCanFly() { return PlayerChecks::checkCanFly(); }

}
