/*
 * Shows what is done to an actor: a flinch, a push, a throw, a stun or a death, and also plays one
 * repeated action. States with an end store the completion through begin() and finish through
 * complete(), by time, by distance or at the end of an animation. The push and the throw also
 * write the actor's position on each update until they end.
 */
#include "qkgame/view/scene/states/actor/ReactionStates.h"

#include "core/utils/Random.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"

using namespace StateConsts;

void HurtState::onEnter(const ActorEnter& enter) {
    begin(enter.onComplete);
    currentTime_ = 0;
    so.playStateAnimation(Actions::Hurt, Loop::no);
}

void HurtState::onUpdate(double seconds) {
    currentTime_ += seconds;
    if (currentTime_ > HurtTime) complete();
}

// Also runs after a normal end, so this relies on complete() tolerating a second call.
void HurtState::onLeave(int) { complete(); }

void BeatBackState::onEnter(const ActorEnter& enter) {
    begin(enter.onComplete);
    onCreateRo();
    line_ = StraightLine(so.getPosition(), enter.point);
    // The move rate is a percentage: 150 makes the push one and a half times as fast.
    realSpeed_ = BattleConsts::BEAK_BACK_SPEED * float(so.getVo().getMoveRate()) / 100;
    if (line_.isEmpty()) return complete();
    // Looks at a point opposite to the push. An actor at x = 100 who is pushed to 160 looks
    // towards 40.
    so.updateDirection(so.getPosition() - line_.diff);
}

void BeatBackState::onCreateRo() {
    shownMountState_ = so.getMountStatesConsts();
    so.playStateAnimation(so.isPlayerType() ? so.getActionByMount(Actions::Move, Actions::RideMove) : Actions::Stand,
                          Loop::yes);
}

void BeatBackState::onUpdate(double seconds) {
    if (isComplete) return;
    // The player may get on or off his mount during the push, which needs another animation.
    if (so.getMountStatesConsts() != shownMountState_) onCreateRo();
    bool isOnTheWay = line_.advance(realSpeed_ * float(seconds));
    so.getVo().setPosition(isOnTheWay ? line_.currentPoint : line_.targetPoint);
    if (!isOnTheWay) complete();
}

// The length falls in steps: a distance of 100 gives 3.5 times FlyDieDistance, 101 gives 3 times.
static float throwLength(float distanceOfHit) {
    if (distanceOfHit <= 100) return FlyDieDistance * 3.5f;
    if (distanceOfHit <= 200) return FlyDieDistance * 3;
    if (distanceOfHit <= 300) return FlyDieDistance * 2.5f;
    return FlyDieDistance * 1.5f;
}

void BeatFlyState::onEnter(const ActorEnter& enter) {
    begin(enter.onComplete);
    onCreateRo();
    startPoint_ = so.getPosition();
    Vec2 away = startPoint_ - enter.point;
    float distance = away.length();
    // A hit from the actor's own position has no direction, and the division below would fail.
    if (distance == 0) return complete();

    // Keeps the direction and replaces the length: (30, 40) has length 50 and becomes (0.6, 0.8)
    // times the throw length.
    flyDiff_ = away * (throwLength(distance) / distance);
    flyHeight_ = FlyDieHeight + float(dice().between(1, 5));
    completeDelayTime_ = enter.delay;
    currentTime_ = 0;
    hasLanded_ = false;
    if (SceneRenderObject* ro = so.getRo()) {
        ro->setPartVisible(RenderObjectConsts::Parts::SwimBody, false);
        ro->setPartVisible(RenderObjectConsts::Parts::Body, true);
    }
}

void BeatFlyState::onCreateRo() {
    so.playStateAnimation(so.isPlayerType() ? so.getActionByMount(Actions::Move, Actions::RideMove) : Actions::Die,
                          Loop::no);
}

void BeatFlyState::onUpdate(double seconds) {
    if (isComplete) return;
    if (hasLanded_) completeDelayTime_ -= seconds;
    else fly(seconds);
    // A delay of zero completes in the same update as the landing.
    if (hasLanded_ && completeDelayTime_ <= 0) complete();
}

void BeatFlyState::fly(double seconds) {
    constexpr double sinkingTime = 0.05;
    currentTime_ += seconds;
    float share = std::min(1.0f, float(currentTime_ / FlyDieTime));
    // A parabola with its top halfway: a share of 0.25 gives three quarters of flyHeight_, 0.5 all
    // of it, and 1 gives zero.
    setHeight(flyHeight_ * 4 * share * (1 - share));
    so.getVo().setPosition(startPoint_ + flyDiff_ * share);
    hasLanded_ = share == 1;
    // Replaces the delay that onEnter was given.
    if (hasLanded_ && so.checkFallIntoSwimShoalAreaEffect()) completeDelayTime_ = sinkingTime;
}

void BeatFlyState::setHeight(float height) {
    if (so.getRo()) so.getRo()->setHeight(height);
}

void DizzyState::onEnter(const ActorEnter&) {
    stopped_ = false;
    onCreateRo();
}

void DizzyState::onCreateRo() {
    if (!so.getRideIsChanging())
        so.playStateAnimation(so.getActionByMount(Actions::Stand, Actions::RideStand), Loop::yes);
}

bool DizzyState::canChangeTo(int next) const { return stopped_ || next == States::Died || next == States::BeatFly; }

void DiedState::onEnter(const ActorEnter& enter) {
    begin(enter.onComplete);
    // Without a render object no animation could end and run the completion.
    if (!so.getRo()) return complete();
    so.getRo()->setHeight(0);  // an actor killed in a jump must not stay in the air
    // The animation may outlast this state, hence the weak reference.
    auto complete = [state = WeakRef(this)] {
        if (state) state->complete();
    };
    constexpr bool force = true;
    so.playStateAnimation(Actions::Die, Loop::no, complete, force);
}

void DiedState::onCreateRo() {
    if (so.isPlayerType()) so.playStateAnimation(Actions::Die, Loop::no);
}

void FakeAnimationState::onEnter(const ActorEnter& enter) {
    action_ = enter.action;
    onCreateRo();
}

void FakeAnimationState::onCreateRo() { so.playStateAnimation(action_, Loop::yes); }
