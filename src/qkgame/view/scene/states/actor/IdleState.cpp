#include "qkgame/view/scene/states/actor/IdleState.h"

#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/managers/UIManager.h"
#include "modules/master/Master.h"
#include "platform/base/Change.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/Pursuits.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"

static constexpr int firstLevelOfAutomaticPlay = 49;

void IdleState::onEnter(const ActorEnter&) {
    onCreateRo();
    if (!so.isMainPlayerType()) return;
    idleSeconds_ = 0;
    if (const SceneInfoVo* map = sceneModel().getSceneInfo()) autoMaxTime_ = map->getAutoMaxTime();
}

void IdleState::onCreateRo() {
    if (!so.getRideIsChanging())
        so.playStateAnimation(so.getActionByMount(StateConsts::Actions::Stand, StateConsts::Actions::RideStand),
                              Loop::yes);
}

void IdleState::onUpdate(double seconds) {
    if (!autoMaxTime_ || master().attributes().level < firstLevelOfAutomaticPlay) return;
    if (static_cast<PlayerSo&>(so).getIsConvoying()) return;
    int touches = stage().currentScene()->touchNumber();
    if (changeTo(touches_, touches)) idleSeconds_ = 0;
    // Automatic play may lead to another map, which would close the window that the player reads.
    bool isReading = uiManager().foreground() != Foreground::world;
    idleSeconds_ = isReading || Pursuits::isDisconnected() ? 0 : idleSeconds_ + seconds;
    if (idleSeconds_ <= *autoMaxTime_) return;
    idleSeconds_ = 0;
    startAutomaticPlay();
}

void IdleState::startAutomaticPlay() {
    if (MapTypeUtil::isWithoutEnemies()) return;
    if (MapTypeUtil::isInMainCity()) return worldNeeds().gotoMonsterOnHook();
    OnHookController::startHookByCondition();
}
