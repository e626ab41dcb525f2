/*
 * Moves the weapon by a small state machine that onFrame() drives. It chases its resting place
 * beside the owner, waits there, flies a lap around a point above him, and chases again. Chasing
 * moves it frame by frame, while laps and fades are engine actions, so whatever changes the state
 * also has to stop those actions. After each step of the movement checkSkill() decides whether to
 * cast.
 */
#include "qkgame/earlier/actors/ExtKung.h"

#include "platform/engine/MoreActions.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/earlier/actors/Hero.h"

using namespace BattleDefine;

namespace earlier {

static constexpr float lapTime = 10, slack = 15, blinkTime = 0.5f;
static constexpr float betweenCasts = EXTKUNG_ATTACK_SPEED + EXTKUNG_ATTACK_NETWORK_DELAY;

// The points of the weapon's orbit, from the lowest one on.
static constexpr float W = EXTKUNG_REVOLUTION_WIDTH, H = EXTKUNG_REVOLUTION_HEIGHT;
static constexpr std::array<Vec2, 8> orbit{{{0, 0},
                                            {0.75f * W, 0.5f * H},
                                            {W, H},
                                            {0.75f * W, 1.5f * H},
                                            {0, 2 * H},
                                            {-0.75f * W, 1.5f * H},
                                            {-W, H},
                                            {-0.75f * W, 0.5f * H}}};
// Index 3 is (0.75 W, 1.5 H): to the right and in the upper half of the orbit.
static constexpr std::size_t restingPoint = 3;

// The cast timer starts full, so the first cast needn't wait.
ExtKung::ExtKung(int figure, Hero& owner) : vo_(figure), owner_(&owner), sinceCast_(betweenCasts) {
    touchEnabled = false;
}

void ExtKung::init() {
    Control::init();
    setName("extkung");
    reorder(MAP_ZORDER_MAX);
    owner_->setExtKung(this);
    updateAnimation(owner_->getVo().getExtKung());
    updatePosition();
    setActive(!owner_->getIsChangingFigure());
}

void ExtKung::onClear() {
    if (animation_) animation_->destroy();
    onCast = {};
    Control::onClear();
}

void ExtKung::updateAnimation(int figure) {
    // Figure 0 keeps the present record and merely rebuilds the animation.
    if (figure) vo_ = ExtKungVo(figure);
    if (animation_) animation_->destroy();
    stopAllActions();
    animation_ = make<EffectAnimationRo>(vo_.getModelID());
    animation_->setParent(this);
    animation_->playAnimation(DIRECTION_UP, Loop::yes);
}

Vec2 ExtKung::getBaseLocation() const {
    // Without an owner the destination works out as the present position, so the weapon stays put.
    if (!owner_) return getPosition() - orbit[restingPoint];
    // The orbit reaches from 0 to 2 H above this point; taking off H puts its centre at the summed
    // height.
    return owner_->getPosition() + Vec2{0, owner_->getStandHeight() + vo_.getModelHeight() + EXTKUNG_HEIGHT - H};
}

Vec2 ExtKung::getDestLocation() const { return getBaseLocation() + orbit[restingPoint]; }

bool ExtKung::checkRange() const {
    // A lap's points are fixed when it starts, but this compares with the owner's present place,
    // so the check fails once he has walked off.
    return Rect::between(-W - slack, -slack, W + slack, 2 * H + slack).contains(getPosition() - getBaseLocation());
}

void ExtKung::setActive(bool active) {
    if (active_ == active) return;
    active_ = active;
    setVisible(active);
    if (!active) return;
    // Placed at once, so that a weapon that reappears doesn't fly in from where it was hidden.
    updatePosition();
    updateStandHeight();
}

void ExtKung::updateStandHeight() {
    stopAllActions();
    setOpacity(255);
    status_ = Status::chase;
}

void ExtKung::onFrame(float seconds) {
    if (!active_ || !owner_) return;
    statusTime_ += seconds;
    switch (status_) {
    case Status::none: status_ = Status::chase; break;
    case Status::wait:
        // The exact comparison works because chase() ends by setting this very position.
        if (getDestLocation() != getPosition()) status_ = Status::chase;
        else if (statusTime_ >= EXTKUNG_WAIT_TIME) startLap();
        break;
    case Status::chase: chase(seconds); break;
    case Status::rotate:
        // Also the way out of a lap whose actions were stopped, as its closing callback then never
        // runs.
        if (!checkRange() || statusTime_ >= EXTKUNG_MAX_ROTATE_TIME) updateStandHeight();
        break;
    }
    checkSkill(seconds);
}

void ExtKung::chase(float seconds) {
    Vec2 way = getDestLocation() - getPosition();
    float distance = way.length();
    if (distance >= EXTKUNG_BLINK_DISTANCE) return blink();
    // Beyond 10 pixels a fifth of the distance is added to the speed: 100 pixels away, it is 20
    // pixels per second faster.
    float step = (EXTKUNG_MOVE_SPEED + (distance > 10 ? 0.2f * distance : 0)) * seconds;
    if (step < distance) return setPosition(getPosition() + way * (step / distance));
    // A distance of 0 ends up here too, which keeps the division above from dividing by 0.
    updatePosition();
    status_ = Status::wait;
    statusTime_ = 0;
}

void ExtKung::startLap() {
    status_ = Status::rotate;
    statusTime_ = 0;
    std::vector<Vec2> lap;
    // Runs one index further than the orbit has points: 3 to 7, then 0 to 3, nine points that
    // close the loop.
    for (std::size_t i = 0; i <= orbit.size(); ++i)
        lap.push_back(getBaseLocation() + orbit[(restingPoint + i) % orbit.size()]);
    runAction(engine::sequence(engine::splineTo(lapTime, lap), engine::call([this] { status_ = Status::chase; })));
}

void ExtKung::blink() {
    // The state stays at chase; the next frame finds the weapon at its goal and lets it wait while
    // it fades in.
    stopAllActions();
    updatePosition();
    setOpacity(0);
    runAction(engine::fadeIn(blinkTime));
}

void ExtKung::checkSkill(float seconds) {
    sinceCast_ += seconds;
    bool mayCast = onCast && owner_->isMainPlayerType() && !owner_->isDiedState() && status_ != Status::chase;
    if (sinceCast_ < betweenCasts || !mayCast || !getSkillId()) return;
    // A refused cast leaves the timer full, hence the new attempt in the next frame.
    if (!onCast(getSkillId())) return;
    stopAllActions();  // also a lap, which stops where it is
    setOpacity(255);   // it may still have been fading in
    sinceCast_ = 0;
}

}
