/*
 * Shows a new character by moving only his model and shadow, while his record stays at the landing
 * point. onEnter starts the clock and hides him; onUpdate waits, then brings him nearer in each
 * frame, and ends the state.
 */
#include "qkgame/view/scene/mainPlayer/FlyIntoMapState.h"

#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"

static constexpr double entranceWait = 0.5;
static constexpr float entranceDistance = 600, entranceSpeed = 600;  // along each axis

static BaseRo* shadowOf(const ActorSo& actor) {
    return actor.getRo() ? actor.getRo()->getParts(RenderObjectConsts::Parts::ShadowBody) : nullptr;
}

void FlyIntoMapState::onEnter(const ActorEnter& enter) {
    begin(enter.onComplete);
    time_ = 0;
    if (BaseRo* shadow = shadowOf(so)) shadowPos_ = shadow->getPosition();
    onCreateRo();
    so.setVisible(false);
}

void FlyIntoMapState::onCreateRo() { so.playStateAnimation(StateConsts::Actions::Jump1, Loop::yes); }

void FlyIntoMapState::onUpdate(double dt) {
    if (isComplete) return;
    time_ += dt;
    if (time_ <= entranceWait) return;
    so.setVisible(true);
    // Half a second after the wait, at time_ = 1.0, 600 - 600 * 0.5 leaves 300; at 1.5 he has
    // landed.
    float away = entranceDistance - entranceSpeed * float(time_ - entranceWait);
    if (away > 0) return placeModel(away);

    // canChangeTo refuses until this is set, so it comes before doIdle.
    isComplete = true;
    so.doIdle();
    complete();
}

// While the player glides in, his record and the camera are already where he lands.
void FlyIntoMapState::placeModel(float away) {
    if (so.getRo()) so.getRo()->setPosition(so.getPosition() + Vec2{-away, away});
    if (BaseRo* shadow = shadowOf(so)) shadow->setPosition(shadowPos_ - Vec2{0, away});
}

void FlyIntoMapState::onLeave(int) {
    // The state may be left in mid-glide, so both are put where he lands.
    placeModel(0);
    so.setVisible(true);
}
