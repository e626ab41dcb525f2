/*
 * Gives action states their common tools: reports of the way to the server, ghost images, height
 * and jump animations. Reports and ghosts are for the main player only, and mainPlayer is null for
 * other actors. beginTrail() resets both counters and belongs at the start of a movement.
 */
#include "qkgame/view/scene/states/action/ActionState.h"

#include "core/utils/Random.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

// The cast would give null while a base class of MainPlayerSo is still being constructed, so
// states are made later, as in PlayerSo::init().
ActionState::ActionState(ActorSo& so) : ActorState(so), mainPlayer(dynamic_cast<MainPlayerSo*>(&so)) {}

void ActionState::beginTrail() {
    unreportedDistance_ = 0;
    ghostTime_ = 0;
}

void ActionState::reportOnTheWay(float travelled, StateConsts::RoleMoveType moveType, BattleDefine::FlyState flyState) {
    if (!mainPlayer) return;
    unreportedDistance_ += travelled;
    if (unreportedDistance_ <= BattleConsts::ROLE_SYN_POSITION_MAX_DISTANCE) return;
    // The rest is carried over: with a limit of 100, steps of 70 and 50 send one report and keep
    // 20. A call sends at most one.
    unreportedDistance_ -= BattleConsts::ROLE_SYN_POSITION_MAX_DISTANCE;
    SceneMessageSender::sendPlayerMoveStep(so.getPosition(), moveType, flyState);
}

void ActionState::checkGhost(double dt, double interval, int opacity) {
    if (!mainPlayer) return;
    ghostTime_ += dt;
    if (ghostTime_ < interval) return;
    // Here the surplus time is dropped, so ghosts are never closer than the interval.
    ghostTime_ = 0;
    mainPlayer->doShowGhost(opacity);
}

float ActionState::getHeight() const { return so.getRo() ? so.getRo()->getHeight() : 0; }

void ActionState::setHeight(float height) {
    if (so.getRo()) so.getRo()->setHeight(height);
}

void ActionState::playJump(Vec2 landing) {
    using namespace StateConsts::Actions;
    so.playStateAnimation(hasPlainJump(landing) ? Jump1 : ModelAction(dice().between(Jump1, Jump3)), Loop::yes);
}

bool ActionState::hasPlainJump(Vec2 landing) const {
    return so.isMonsterType() || so.getRegionState().isPlayerJumpUseShowSwim(landing) || so.getIsSwimState();
}

void ActionState::completeOnTheGround() {
    // The completion may start another state, so the stun is applied after it and has the last
    // word.
    complete();
    if (so.getVo().isStunned()) so.doDizzy();
}
