#include "qkgame/earlier/hero/PlayerManager.h"

#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "qkgame/model/SceneModel.h"

namespace earlier::PlayerManager {

// He doesn't walk yet: he arrives only where he stands already.
bool spanMapMove(int mapId, Vec2 to, Journey journey) {
    bool isThere = mapId == master().getCurMapId() &&
                   Math::distance(sceneModel().getMainPlayer()->getPosition(), to) <= journey.range;
    if (isThere) journey.callback();
    return isThere;
}
void playerRockerMove(Vec2) {}
void playerRockerStand() {}
void mazeJump(Vec2) {}

}
