#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/model/SceneModel.h"

namespace earlier::PlayerManager {

static bool refuseFlight(int text, bool showMessage) {
    if (text && showMessage) say(text);
    return false;
}

bool isCanFlyMap(Vec2 to, std::optional<int> mapId, bool showMessage, int npcId) {
    constexpr int textInFight = 801, textNoLandingThere = 70820, textNoRightToFly = 115, textRedName = 12;
    const MainPlayerVo* player = sceneModel().getMainPlayer();
    if (!player || player->getConvoyLevel() > 0) return false;

    const SceneRow& here = SceneModel::getMapConfig(master().getCurMapId());
    bool isHere = mapId.value_or(here.id) == here.id;
    if (isHere && Math::distance(player->getPosition(), to) < BattleDefine::ROLE_MAP_FLY_DISTANCE) return false;
    if (here.is_shoes == 0) return refuseFlight(texts::cannotGoFromHere, showMessage);
    const SceneRow* target = mapId > 0 ? &SceneModel::getMapConfig(*mapId) : nullptr;
    if (target && target->teleportflag == 0) return refuseFlight(textNoLandingThere, showMessage);
    if (isHere && !npcId && !PlayerChecks::checkCanFly()) return refuseFlight(textNoRightToFly, showMessage);
    if (player->getIsInPkState()) return refuseFlight(textInFight, showMessage);
    bool leadsToBoss = target && (target->maptype == BattleDefine::MAP_TYPE_BOSS ||
                                  target->maptype == BattleDefine::MAP_TYPE_CROSS_BOSS);
    if (player->getIsRedName() && !leadsToBoss) return refuseFlight(textRedName, showMessage);
    return true;
}

bool isCanFlyMapPreCheck(int mapId, bool showMessage) {
    constexpr int textNotFromHere = 15504, textNoLandingThere = 70820;
    const MainPlayerVo* player = sceneModel().getMainPlayer();
    if (!player) return false;
    if (player->getConvoyLevel() > 0) return refuseFlight(texts::notWhileEscorting, showMessage);
    const SceneRow& here = SceneModel::getMapConfig(master().getCurMapId());
    if (here.is_shoes == 0 || !isOpenWorld(BattleDefine::MapType(here.maptype)))
        return refuseFlight(textNotFromHere, showMessage);
    if (mapId > 0 && SceneModel::getMapConfig(mapId).teleportflag == 0)
        return refuseFlight(textNoLandingThere, showMessage);
    return true;
}

}
