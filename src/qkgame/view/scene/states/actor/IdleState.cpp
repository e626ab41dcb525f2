/*
 * Plays the standing loop and counts quiet seconds for a main player of level 49 or more. Open
 * maps and maps without enemies leave the count as it is; elsewhere a touch, a window or a lost
 * connection restarts it, and past 30 seconds automatic fighting is requested.
 */
#include "qkgame/view/scene/states/actor/IdleState.h"

#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/managers/UIManager.h"
#include "modules/master/Master.h"
#include "platform/base/Change.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/Pursuits.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"

void IdleState::onEnter(const ActorEnter&) {
    onCreateRo();
    idleSeconds_ = 0;
}

void IdleState::onCreateRo() {
    // The mount state plays its own animation during a hop, and this must not replace it.
    if (!so.getRideIsChanging())
        so.playStateAnimation(so.getActionByMount(StateConsts::Actions::Stand, StateConsts::Actions::RideStand),
                              Loop::yes);
}

void IdleState::onUpdate(double seconds) {
    constexpr int minLevel = 49;
    constexpr double secondsUntilFight = 30;
    if (!so.isMainPlayerType() || master().attributes().level < minLevel) return;
    if (MapTypeUtil::isInOpenWorld() || MapTypeUtil::isWithoutEnemies()) return;
    int touches = stage().currentScene()->touchNumber();
    if (changeTo(touches_, touches)) idleSeconds_ = 0;
    // A player who uses a window doesn't want to fight yet.
    bool isReading = uiManager().foreground() != Foreground::world;
    idleSeconds_ = isReading || Pursuits::isDisconnected() ? 0 : idleSeconds_ + seconds;
    if (idleSeconds_ <= secondsUntilFight) return;
    // Without this, the request would be repeated on each further update.
    idleSeconds_ = 0;
    OnHookController::startHookByCondition();
}
