/*
 * Decides whether the main player may fly, and answers with the reason if he may not. Both
 * functions go through their checks in order and return the first one that fails: an empty
 * optional allows the flight, a number names the text, and refusedSilently refuses without any
 * text.
 */
#include "core/utils/Math.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/model/SceneModel.h"

namespace earlier::PlayerManager {

static constexpr int textNoLandingThere = 70820, refusedSilently = 0;

std::optional<int> whyNotFlyTo(Vec2 to, std::optional<int> mapId, int npcId) {
    constexpr int textInFight = 801, textNoRightToFly = 115, textRedName = 12;
    const MainPlayerVo* player = sceneModel().getMainPlayer();
    if (!player || player->getConvoyLevel() > 0) return refusedSilently;

    const SceneRow& here = SceneModel::getMapConfig(master().getCurMapId());
    // An empty mapId stands for the current map, so a caller can ask about a goal here without
    // naming the map.
    bool isHere = mapId.value_or(here.id) == here.id;
    if (isHere && Math::distance(player->getPosition(), to) < BattleDefine::ROLE_MAP_FLY_DISTANCE)
        return refusedSilently;
    if (here.is_shoes == 0) return texts::cannotGoFromHere;
    // An empty optional compares as less than 0, so target stays null for it, and the landing rule
    // and the boss exception below don't apply.
    const SceneRow* target = mapId > 0 ? &SceneModel::getMapConfig(*mapId) : nullptr;
    if (target && target->teleportflag == 0) return textNoLandingThere;
    if (isHere && !npcId && !PlayerChecks::checkCanFly()) return textNoRightToFly;
    if (player->getIsInPkState()) return textInFight;
    bool leadsToBoss = target && (target->maptype == BattleDefine::MAP_TYPE_BOSS ||
                                  target->maptype == BattleDefine::MAP_TYPE_CROSS_BOSS);
    if (player->getIsRedName() && !leadsToBoss) return textRedName;
    return {};
}

// Needs no landing point: it asks whether a flight may start here at all. A mapId of 0 or less
// skips the check of the target map.
std::optional<int> whyNotFly(int mapId) {
    constexpr int textNotFromHere = 15504;
    const MainPlayerVo* player = sceneModel().getMainPlayer();
    if (!player) return refusedSilently;
    if (player->getConvoyLevel() > 0) return texts::notWhileEscorting;
    const SceneRow& here = SceneModel::getMapConfig(master().getCurMapId());
    if (here.is_shoes == 0 || !isOpenWorld(BattleDefine::MapType(here.maptype))) return textNotFromHere;
    if (mapId > 0 && SceneModel::getMapConfig(mapId).teleportflag == 0) return textNoLandingThere;
    return {};
}

}
