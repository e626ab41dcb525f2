/*
 * Runs the hop that the three mount states share, while each of them supplies its height, fading
 * and parts. onEnter() asks getHop(): a hop is played by onUpdate() until land(), and without one
 * the change finishes in onCreateRo(), given a render object. Both ways end in
 * changeStateCompelete(), which tells the listeners and then arranges the parts.
 */
#include "qkgame/view/scene/states/mount/MountState.h"

#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"

using RenderObjectConsts::Parts;

void BaseMountState::onEnter(const MountEnter& enter) {
    std::optional<Hop> hop = getHop(so.getPreMountStatesConsts(), enter.immediate);
    isComplete_ = !hop;
    hop_ = hop.value_or(Hop{});
    completeCallback_ = hop ? enter.onComplete : Completion{};
    accuTime_ = 0;
    if (so.getRo()) onCreateRo();
}

void BaseMountState::onCreateRo() {
    // An attack or a death is played to its end, as its state waits for that.
    if (!so.isAttackState() && !so.isDiedState()) so.playStateAnimation(getActionId(), Loop::yes);
    if (!isComplete_) return;
    fadeStep(1);
    changeStateCompelete();
}

StateConsts::ModelAction BaseMountState::getActionId() const {
    if (!isComplete_ || so.isJumpClassfyState() || so.isChangeMapFlyState()) return StateConsts::Actions::Jump3;
    if (so.isMoveState() || so.isRushState())
        return so.getActionByMount(StateConsts::Actions::Move, StateConsts::Actions::RideMove);
    return so.getActionByMount(StateConsts::Actions::Stand, StateConsts::Actions::RideStand);
}

void BaseMountState::onUpdate(double seconds) {
    if (isComplete_) return;
    double progress = accuTime_ / hop_.jumpTime;
    // A parabola: with a jumpHeight of 100, progress 0.5 gives 100 and 0.9 gives 36.
    float height = float(4 * hop_.jumpHeight * progress * (1 - progress));
    if (so.getRo()) fadeStep(progress);

    // The rise starts at zero and would otherwise count as a landing at once. If endHeight is
    // negative, progress runs past 1 until the rider is low enough.
    bool isFalling = progress >= 0.5;
    if (isFalling && height <= hop_.endHeight) return land();
    if (so.getRo()) so.getRo()->setHeight(height);
    accuTime_ += seconds;
}

void BaseMountState::land() {
    // Must come first: getActionId() would otherwise still choose the jump, and canChangeTo()
    // would refuse a change.
    isComplete_ = true;
    if (so.getRo()) {
        so.getRo()->setHeight(0);
        fadeStep(1);
    }
    resetStateAnimation();
    onLanded();
    changeStateCompelete();
    // The member is emptied before the call, so a completion that starts another hop can store its
    // own.
    std::exchange(completeCallback_, {})();
}

void BaseMountState::resetStateAnimation() {
    if (so.isMoveState() || so.isRushState() || so.isDizzyState()) so.playStateAnimation(getActionId(), Loop::yes);
    else if (!so.isAttackState() || id_ != StateConsts::MountStates::Stand) so.doIdle();
}

void BaseMountState::changeStateCompelete() {
    so.getMountStates().dispatch(StateEvent::StateChangeComplete{id_});
    so.updateCheckRect();
    placeParts();
}

void BaseMountState::setMountOpacity(double share) {
    // The clamp matters for hops that run past 1: at progress 1.1, crossFade() passes 1.2.
    for (Parts part : {Parts::HorseBack, Parts::HorseFront, Parts::HorseStand, Parts::HorseStandFront})
        so.getRo()->setPartOpacity(part, int(255 * std::clamp(share, 0.0, 1.0)));
}

// Full at 0, half at 0.25, gone at 0.5 and full again at 1.
void BaseMountState::crossFade(double progress) { setMountOpacity(std::abs(progress - 0.5) / 0.5); }

void BaseMountState::showMount(bool saddled, bool stoodOn) {
    SceneRenderObject& ro = *so.getRo();
    ro.setPartVisible(Parts::HorseBack, saddled);
    ro.setPartVisible(Parts::HorseFront, saddled);
    ro.setPartVisible(Parts::HorseStand, stoodOn);
    ro.setPartVisible(Parts::HorseStandFront, stoodOn);
    ro.setPartVisible(Parts::ShadowBody, !saddled && !stoodOn && !so.getIsInSwimArea());
    // The two shadows take turns, but Shadow is left alone if there is no ShadowBody to replace
    // it.
    if (ro.getParts(Parts::ShadowBody)) ro.setPartVisible(Parts::Shadow, saddled || stoodOn);
}
