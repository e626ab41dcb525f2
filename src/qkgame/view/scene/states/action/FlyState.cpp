/*
 * Carries the actor through one jump of a flight. onEnter fixes both ends of the jump and hides
 * the mount, takeOff works out time and speed, and onUpdate calls flyOn until the time is up, then
 * touchDown. The mount and startWasTold_ outlast a single jump: they are kept when the next state
 * is again Fly, so that several jumps look and count as one flight.
 */
#include "qkgame/view/scene/states/action/FlyState.h"

#include "core/managers/AudioEngineManager.h"
#include "core/utils/Math.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

void FlyState::onEnter(const ActorEnter& enter) {
    begin(enter.onComplete);
    startPoint_ = so.getPosition();
    targetPoint_ = enter.point;
    onCreateRo();
    so.updateDirection(targetPoint_);
    if (startPoint_ == targetPoint_) complete();
    else takeOff();
}

void FlyState::onCreateRo() {
    if (!so.getRo()) return;
    playJump(targetPoint_);
    mount_.begin(*so.getRo());
    mount_.setOpacity(so.getRo(), 0);
}

void FlyState::takeOff() {
    float distance = Math::distance(startPoint_, targetPoint_);
    float speed = float(so.getVo().getSpeed()) * float(so.getVo().getMoveRate()) / 100 + StateConsts::FlySpeed;
    // A short hop still lasts MinJumpTime, so jumpSpeed_ is worked out again from the time really
    // taken.
    jumpTime_ = std::max<double>(distance / speed, StateConsts::MinJumpTime);
    jumpSpeed_ = float(distance / jumpTime_);
    startHeight_ = getHeight();
    accuTime_ = 0;
    beginTrail();

    so.getStates().dispatch(StateEvent::JumpStart{targetPoint_});
    so.updateWingPostionByJumpState();
    if (!mainPlayer) return;
    SceneMessageSender::sendPlayerMove(StateConsts::MoveType::Fly, BattleConsts::ROLE_FLY_STATE_FLY, targetPoint_);
    startWasTold_ = true;
    eventBus().dispatch(Event::MapFlyStart{});
    audioEngineManager().playEffect(Sound::QINGGONG_JUMP);
}

void FlyState::onUpdate(double dt) {
    if (isComplete) return;
    if (accuTime_ < jumpTime_) flyOn(dt);
    else touchDown();
}

void FlyState::flyOn(double dt) {
    float share = float(accuTime_ / jumpTime_);
    // A share of 0.25 adds three quarters of JumpHeight, 0.5 adds all of it, and 1 would add
    // nothing.
    setHeight(startHeight_ + 4 * StateConsts::JumpHeight * share * (1 - share));
    so.getVo().setPosition(startPoint_ + (targetPoint_ - startPoint_) * share);
    accuTime_ += dt;

    reportOnTheWay(float(dt) * jumpSpeed_, StateConsts::MoveType::Fly, BattleConsts::ROLE_FLY_STATE_FLY);
    checkGhost(dt, StateConsts::GhostOffsetTime_Fly);
}

void FlyState::touchDown() {
    setHeight(0);
    so.getStates().dispatch(StateEvent::JumpComplete{});
    if (mainPlayer) {
        constexpr auto onTheGround = BattleConsts::ROLE_FLY_STATE_NORMAL;
        SceneMessageSender::sendPlayerMoveStep(so.getPosition(), StateConsts::MoveType::Fly, onTheGround);
        SceneMessageSender::sendPlayerMove(StateConsts::MoveType::Fly, onTheGround, so.getPosition());
    }
    so.updateStatePositionHandler(StateConsts::States::JumpPoint);
    if (so.isOnLastPathPoint()) tellFlightIsOver();
    completeOnTheGround();
    so.updateWingPostionByJumpState();
}

// The landing, onLeave and onClear can all come here for the same flight. The flag lets only the
// first of them send the event, and it is set for the main player alone.
void FlyState::tellFlightIsOver() {
    if (std::exchange(startWasTold_, false)) eventBus().dispatch(Event::MapFlyComplete{});
}

void FlyState::onLeave(int next) {
    // Another jump of the same flight follows, so the mount stays hidden and the flight isn't
    // reported as over.
    if (next == StateConsts::States::Fly) return;
    mount_.end(so.getRo());
    if (!isComplete) setHeight(0);
    tellFlightIsOver();
}

void FlyState::onClear() {
    // A state that is cleared in mid-flight must still answer MapFlyStart.
    tellFlightIsOver();
    ActionState::onClear();
}

bool FlyState::canChangeTo(int next) const {
    using enum StateConsts::States;
    return isComplete || next == Died || next == BeatFly || next == ChangeMapUp || next == ChangeMapDown;
}
