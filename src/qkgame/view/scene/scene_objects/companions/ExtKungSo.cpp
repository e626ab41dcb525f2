/*
 * Flies a weapon around its owner as a small state machine. It waits beside him, circles once
 * after a rest, chases him when he walks on, and blinks to him when he is too far away. update()
 * runs one state's step and then moves the picture, while enter() makes the changes of state and
 * restarts their clock. For the main player it also sends attacks, during which the movement
 * stands still.
 */
#include "qkgame/view/scene/scene_objects/companions/ExtKungSo.h"

#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/control/TargetController.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"

static constexpr double extKungRotateTime = 4, extKungBlinkTime = 0.5, extKungHoldTime = 1;
static constexpr double extKungAttackTime =
    BattleConsts::EXTKUNG_ATTACK_SPEED + BattleConsts::EXTKUNG_ATTACK_NETWORK_DELAY;

// The corners of the weapon's orbit, anticlockwise from where it waits.
static constexpr float orbitX = BattleConsts::EXTKUNG_REVOLUTION_WIDTH,
                       orbitY = BattleConsts::EXTKUNG_REVOLUTION_HEIGHT;
static constexpr std::array<Vec2, 8> orbit{{{0.75f * orbitX, 1.5f * orbitY},
                                            {0, 2 * orbitY},
                                            {-0.75f * orbitX, 1.5f * orbitY},
                                            {-orbitX, orbitY},
                                            {-0.75f * orbitX, 0.5f * orbitY},
                                            {0, 0},
                                            {0.75f * orbitX, 0.5f * orbitY},
                                            {orbitX, orbitY}}};

// The weapon isn't in the scene model: its record here only holds its position.
ExtKungSo::ExtKungSo(const ExtKungVo& figure, ActorSo& owner)
    : BaseSo(make<ObjectVo>()), figure_(figure), playerSo_(owner) {}

void ExtKungSo::init() { enter(State::Wait); }

void ExtKungSo::createRenderObject(engine::Node& layer, engine::Node*, engine::Node*) {
    BaseSo::createRenderObject(layer);
    ro_->createParts<EffectBodyRo>(RenderObjectConsts::Parts::EffectBody, figure_.getModelID());
    ro_->setReservedForRemove(true);
}

Vec2 ExtKungSo::getBaseLocation() const {
    // The base is the lowest point of the orbit, not its centre. Taking off orbitY puts the
    // centre, which is orbitY above the base, at the intended height.
    float height = playerSo_.getMountStandHeight() + figure_.getModelHeight() + BattleConsts::EXTKUNG_HEIGHT - orbitY;
    return playerSo_.getPosition() + Vec2{0, height};
}

Vec2 ExtKungSo::getWaitPosition() const { return getBaseLocation() + orbit.front(); }

void ExtKungSo::update(double seconds) {
    // Runs before the hold below, so the time to the next attack goes on counting while the weapon
    // stands still.
    if (playerSo_.isMainPlayerType()) updateMainPlayerAttack(seconds);
    if (attackingTime_ > 0) {
        attackingTime_ -= seconds;
        return;
    }
    stateTime_ += seconds;
    switch (state_) {
    case State::Wait: updateWait(); break;
    case State::Chase: updateChase(seconds); break;
    case State::Rotate: updateRotate(); break;
    case State::Blink: updateBlink(); break;
    }
    if (ro_) updatePos();
}

void ExtKungSo::enter(State state) {
    state_ = state;
    stateTime_ = 0;
    // Entering Wait puts the weapon exactly on its place, so updateChase() needs no last step of
    // its own.
    if (state == State::Wait || state == State::Blink) setPosition(getWaitPosition());
    if (state == State::Rotate) rotateBase_ = getBaseLocation();
    // Sets the opacity to 0 at once. Otherwise the weapon would show at its new place until the
    // next update.
    if (state == State::Blink) updateBlink();
}

void ExtKungSo::updateWait() {
    if (stateTime_ >= BattleConsts::EXTKUNG_WAIT_TIME) enter(State::Rotate);
    else if (getPosition() != getWaitPosition()) enter(State::Chase);
}

void ExtKungSo::updateChase(double seconds) {
    Vec2 way = getWaitPosition() - getPosition();
    float distance = way.length();
    if (distance >= BattleConsts::EXTKUNG_BLINK_DISTANCE) return enter(State::Blink);
    // Beyond a distance of 10 the speed grows with the gap, by 55 at a distance of 100, so a fast
    // owner doesn't leave the weapon behind as easily.
    float speed = BattleConsts::EXTKUNG_MOVE_SPEED + (distance > 10 ? 0.55f * distance : 0);
    float step = speed * float(seconds);
    // Also catches a distance of 0, which would otherwise be a divisor below.
    if (step >= distance) return enter(State::Wait);
    setPosition(getPosition() + way * (step / distance));
}

void ExtKungSo::updateRotate() {
    if (stateTime_ >= extKungRotateTime) return enter(State::Wait);
    if (!isNearItsOrbit()) return enter(State::Chase);
    // After 1.25 of the 4 seconds this is 2.5: halfway from corner 2 to corner 3. The test for the
    // end above keeps it below 8, and so the index within the array. The last side leads back to
    // corner 0.
    double corners = stateTime_ / extKungRotateTime * double(orbit.size());
    auto passed = std::size_t(corners);
    Vec2 from = orbit[passed], to = orbit[(passed + 1) % orbit.size()];
    // The circle stays around the base stored on entry, even if the owner moves a little.
    setPosition(rotateBase_ + from + (to - from) * float(corners - double(passed)));
}

// False once the owner has walked on: then the weapon flies after him.
bool ExtKungSo::isNearItsOrbit() const {
    // Without slack, a weapon at an outer corner would break off its circle at the owner's
    // smallest step.
    constexpr float slack = 15;
    Rect around = Rect::between(-orbitX - slack, -slack, orbitX + slack, 2 * orbitY + slack);
    return around.contains(getPosition() - getBaseLocation());
}

void ExtKungSo::updateBlink() {
    if (ro_) ro_->getNode()->setOpacity(int(255 * stateTime_ / extKungBlinkTime));
    if (stateTime_ >= extKungBlinkTime) enter(State::Chase);
}

void ExtKungSo::updateMainPlayerAttack(double seconds) {
    currentAttackTime_ += seconds;
    // The time isn't reset here or when there are no targets, so a weapon that is ready strikes on
    // the first update that allows it.
    if (currentAttackTime_ < extKungAttackTime || state_ == State::Blink) return;
    if (!playerSo_.isAttackState() || !figure_.getSkillID()) return;
    std::vector<ActorId> targets = TargetController::getTargetList(figure_.getSkillID());
    if (targets.empty()) return;
    currentAttackTime_ = 0;
    attackingTime_ = extKungHoldTime;
    SceneMessageSender::sendUseExtKungSkill(figure_.getSkillID(), std::move(targets));
}
