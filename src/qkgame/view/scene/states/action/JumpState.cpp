/*
 * Moves the actor evenly from start to target while a JumpCurve gives the height. takeOff prepares
 * the curve, the mount and the name plate, onUpdate calls flyOn as long as isInTheAir holds, and
 * land reports the end and completes. A second jump enters this same state again from the air:
 * onLeave then keeps the height and the raised name plate, and the new curve starts from there.
 */
#include "qkgame/view/scene/states/action/JumpState.h"

#include "core/managers/AudioEngineManager.h"
#include "core/utils/Math.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

static constexpr float secondJumpSlowing = 150;
static constexpr double mountFadeTime = 0.2;
static constexpr float landingHeight = 1;

void JumpState::onEnter(const ActorEnter& enter) {
    begin(enter.onComplete);
    startPoint_ = so.getPosition();
    targetPoint_ = enter.point;
    secondJump_ = enter.secondJump;
    onCreateRo();
    so.updateDirection(targetPoint_);
    if (startPoint_ != targetPoint_) return takeOff();
    // A second jump may aim at the very point it starts from. It begins in the air, perhaps with
    // the name plate raised, so both are brought down here.
    setHeight(0);
    lowerNamePlate();
    complete();
}

void JumpState::onCreateRo() {
    if (!so.getRo()) return;
    playJump(targetPoint_);
}

void JumpState::takeOff() {
    float distance = Math::distance(startPoint_, targetPoint_);
    float speed = StateConsts::JumpSpeed - (secondJump_ ? secondJumpSlowing : 0);
    jumpTime_ = std::max<double>(distance / speed, StateConsts::MinJumpTime);
    jumpSpeed_ = float(distance / jumpTime_);
    accuTime_ = 0;
    // For a second jump getHeight() is the height at which the first was broken off, so the figure
    // doesn't drop to the ground in between.
    curve_ = JumpCurve(jumpTime_, getHeight(), secondJump_);
    so.setCurJumpTime(jumpTime_);
    beginTrail();

    if (so.getRo() && findPathUtil().findNotValidPoint(startPoint_, targetPoint_)) mount_.begin(*so.getRo());
    if (mainPlayer && secondJump_) showSecondJumpEffect();
    so.getStates().dispatch(StateEvent::JumpStart{targetPoint_});
    so.updateWingPostionByJumpState();
    // A second jump finds the name plate still raised by the first, and must not raise it twice.
    if (so.isInSwim() && !secondJump_) {
        so.updateTitlePositionByJumpState(StateConsts::TitleJumpHeight_InSwim);
        isNamePlateRaised_ = true;
    }
    if (mainPlayer) audioEngineManager().playEffect(Sound::QINGGONG_JUMP);
}

// Shows the ring of air from which the player pushes off.
void JumpState::showSecondJumpEffect() {
    if (!so.getRo()) return;
    Vec2 feet = startPoint_ + Vec2{0, getHeight() + so.getMountStandHeight()};
    sceneView()->showSceneEffectAnimation(BattleConsts::ROLE_JUMP2_EFFECT_ID, feet);
}

void JumpState::onUpdate(double dt) {
    if (isComplete) return;
    if (isInTheAir()) flyOn(dt);
    else land();
}

bool JumpState::isInTheAir() const {
    // Here the height can't tell the landing. The jump ends at the target point, or after twice
    // the jump time if the actor never stands exactly there.
    if (!so.getRo() || !curve_.comesDown()) return so.getPosition() != targetPoint_ && accuTime_ < 2 * jumpTime_;
    // The time test is needed because the height is also 0 at a take-off from the ground.
    return accuTime_ < jumpTime_ / 2 || getHeight() > landingHeight;
}

void JumpState::flyOn(double dt) {
    setMountOpacityByAccuTime();
    setHeight(std::max(0.0f, curve_.heightAt(accuTime_)));
    float share = float(accuTime_ / jumpTime_);
    // The time can run past jumpTime_, and the figure must not overshoot the target then.
    so.getVo().setPosition(share >= 1 ? targetPoint_ : startPoint_ + (targetPoint_ - startPoint_) * share);
    accuTime_ += dt;

    reportOnTheWay(float(dt) * jumpSpeed_, moveType());
    so.updateStatePositionHandler();
    checkGhost(dt, StateConsts::GhostOffsetTime_Jump);
}

// Hides the mount a moment after the take-off, and shows it again a moment before the landing.
void JumpState::setMountOpacityByAccuTime() {
    double fadeTime = std::min(mountFadeTime, jumpTime_ / 2);
    // In a jump of 1 second the opacity is 191 after 0.05 seconds, 0 from 0.2 to 0.8, and 127 at
    // 0.9. Past the jump time the clamp gives 255.
    double fromNearerEnd = std::clamp(std::min(accuTime_, jumpTime_ - accuTime_), 0.0, fadeTime);
    mount_.setOpacity(so.getRo(), int(255 * (1 - fromNearerEnd / fadeTime)));
}

void JumpState::land() {
    setHeight(0);
    if (mainPlayer)
        SceneMessageSender::sendPlayerMoveStep(so.getPosition(), moveType(), BattleConsts::ROLE_FLY_STATE_NORMAL);
    // Cleared only after the report above, because moveType() reads it.
    secondJump_ = false;
    lowerNamePlate();
    so.getStates().dispatch(StateEvent::JumpComplete{});
    completeOnTheGround();

    // These calls look at the actor's state, so they come after the jump's end.
    so.updateStatePositionHandler(StateConsts::States::JumpPoint);
    so.updateWingPostionByJumpState();
}

void JumpState::lowerNamePlate() {
    if (std::exchange(isNamePlateRaised_, false))
        so.updateTitlePositionByJumpState(-StateConsts::TitleJumpHeight_InSwim);
}

void JumpState::onLeave(int next) {
    mount_.end(so.getRo());
    if (isComplete || next == StateConsts::States::Jump) return;
    setHeight(0);  // a figure killed in the air must not stay there
    lowerNamePlate();
}

bool JumpState::canChangeTo(int next) const {
    using enum StateConsts::States;
    if (next == Died || next == BeatFly || next == ChangeMapUp || next == ChangeMapDown) return true;
    return isComplete || (next == Jump && !secondJump_);
}

StateConsts::RoleMoveType JumpState::moveType() const {
    return secondJump_ ? StateConsts::MoveType::DoubleJump : StateConsts::MoveType::Jump;
}
