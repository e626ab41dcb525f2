// A role's jumps: it walks to the landing point, while its figure rises and falls.

#include "core/game/FindPath.h"
#include "core/utils/Math.h"
#include "platform/engine/Action.h"
#include "qkgame/earlier/actors/Role.h"
#include "qkgame/earlier/actors/StageScene.h"
#include "qkgame/view/render/PictureNode.h"

using namespace BattleDefine;

namespace earlier {

static constexpr float riseShare = 0.35f;  // the part of a long leap's time in which it rises
static constexpr float flightLength = 1200, buttonJumpLength = 460;

// A total of 2 seconds becomes 0.7 up and 1.3 down.
static JumpTimes split(float total) { return {riseShare * total, (1 - riseShare) * total}; }

static JumpTimes timesOf(float distance, bool fixedLength, bool flies) {
    const auto& [near, middle, far] = ROLE_JUMP_TIME_LIST;
    // On a fly map the time grows with the distance: a leap of 600 takes half as long as one of
    // 1200.
    if (flies) return split((ROLE_MAP_FLY_JUMP_TIME.rising + ROLE_MAP_FLY_JUMP_TIME.falling) * distance / flightLength);
    if (fixedLength || (distance >= ROLE_JUMP_LIMIT_A && distance <= ROLE_JUMP_LIMIT_B)) return middle;
    if (distance < ROLE_JUMP_LIMIT_A) return near;
    const JumpTimes& usual = distance <= ROLE_JUMP_LIMIT_C ? middle : far;
    // Beyond limit B the time is stretched in proportion. If the usual times add up to 0.8
    // seconds, a leap of 1.5 times B takes 1.2 seconds: 0.42 up and 0.78 down.
    return split((usual.rising + usual.falling) * distance / ROLE_JUMP_LIMIT_B);
}

static float heightOf(float distance, bool fixedLength, bool flies, bool isSecond) {
    std::size_t band = flies || distance > ROLE_JUMP_LIMIT_B ? 2 : distance < ROLE_JUMP_LIMIT_A ? 0 : 1;
    // A fixed length uses the middle band here as it does in timesOf(), so height and time match.
    // Flying comes first in both.
    if (fixedLength && !flies) band = 1;
    return (isSecond ? ROLE_DOUBLE_JUMP_HEIGHT_LIST : ROLE_JUMP_HEIGHT_LIST)[band];
}

std::optional<RoleMoveType> Role::jumpTo(Vec2 to, bool fixedLength, JumpTimes extra) {
    // The jump is counted in the last condition, so a dead or dizzy role doesn't use one up.
    // interruptJump(), which land() also calls, sets the count back.
    if (isDiedState() || state_ == ROLE_STATE_DIZZY || ++jumpCount_ > ROLE_CONTINUOUS_JUMP) return {};
    stopAction(skillResetAct_);

    bool isSecond = jumpCount_ == ROLE_CONTINUOUS_JUMP, flies = getIsFlyMap();
    float distance = Math::distance(getPosition(), to);
    JumpTimes times = timesOf(distance, fixedLength, flies);
    leap_.distance = distance;
    leap_.height = heightOf(distance, fixedLength, flies, isSecond);
    leap_.rising = times.rising + extra.rising;
    leap_.falling = times.falling + extra.falling;
    // A second jump starts in the air, so what counts is the ground under the first one.
    if (!isSecond) {
        leap_.startedInWater = getIsSwimState();
        leap_.startedInSky = getScene() && getScene()->isOn(groundSky, getPosition());
    }

    moveType_ = isSecond ? ROLE_MOVE_TYPE_DOUBLE_JUMP : ROLE_MOVE_TYPE_JUMP;
    targetPoint_ = {.at = to, .type = moveType_};
    // An ordinary leap covers a fixed share of its distance while rising, and turnAtTop() sets the
    // speed for the rest. A flight keeps one speed all the way.
    float crossed =
        flies ? distance / (leap_.rising + leap_.falling) : distance * ROLE_JUMP_DIS_PROPORTION / leap_.rising;
    // getSpeed() adds this to the record's speed, so only the difference is stored. If 800.2 is
    // needed and the record says 300, it is 501, and getSpeed() gives 801.
    jumpSpeed_ = std::ceil(crossed) - getVo().getSpeed();
    updateMoveSpeed();
    // The walk pauses until jump() starts it together with the arc, so that the figure doesn't
    // slide along the ground first.
    setWalking(false);
    setState(ROLE_STATE_JUMP);
    dirty_ = true;
    splash();
    return moveType_;
}

void Role::jump() {
    ghostTime_ = 0;
    setWalking(true);
    startArc();
}

// ---- up and down

void Role::startArc() {
    using namespace engine;
    // The second jump replaces the arc of the first, but jumpHeight_ stays, so the new arc starts
    // at the height already reached.
    stopAction(jumpAct_);
    StageScene* scene = getScene();
    Vec2 to = targetPoint_.at;
    bool landsInWater = scene && scene->isOn(groundSwim, to);
    // This has to come before playJump(), which picks the pose by whether the role swims. A first
    // jump leaves the swimming state alone, and land() updates it.
    if (jumpCount_ >= ROLE_CONTINUOUS_JUMP && !leap_.startedInWater && !landsInWater) figure_->swims = false;
    playJump();

    if (scene && !getIsFlyMap()) {
        bool toLand = !landsInWater && !scene->isOn(groundSky, to);
        if (leap_.startedInSky && toLand && figure_->ride == ROLE_RIDE_STATE_DOWN) changeRideState(ROLE_RIDE_STATE_UP);
        if (scene->isOn(groundHighSky, to)) changeRideState(ROLE_RIDE_STATE_STAND);
    }

    onLeap(leap_.rising, leap_.falling);

    auto rise = [this](float height) {
        jumpHeight_ = height;
        updateHeight();
    };
    // The figure slows down towards the top and speeds up as it falls. A second jump that begins
    // at 80 with a height of 200 rises only the remaining 120.
    jumpAct_ = runAction(sequence(
        eased(Ease::sineOut, progress(leap_.rising, jumpHeight_, leap_.height, rise)), call([this] { turnAtTop(); }),
        eased(Ease::sineIn, progress(leap_.falling, leap_.height, 0, rise)), call([this] { land(); })));
}

void Role::turnAtTop() {
    if (getIsFlyMap()) return;
    // The rest of the distance has to be crossed in the falling time, so that the role arrives as
    // its figure comes down.
    float left = leap_.distance * (1 - ROLE_JUMP_DIS_PROPORTION);
    jumpSpeed_ = std::ceil(left / leap_.falling) - getVo().getSpeed();
    updateMoveSpeed();
}

void Role::interruptJump() {
    if (jumpAct_) {
        // The member is emptied before the action stops, so isJumping() is already false by then.
        stopAction(std::exchange(jumpAct_, nullptr));
        jumpHeight_ = 0;
        updateHeight();
    }
    jumpCount_ = 0;
    jumpSpeed_ = 0;
}

// After landing, the role walks the rest of its way.
void Role::land() {
    // The jump is cleared first, so the steps below and landed() find a role on the ground whose
    // jumps are counted from zero again.
    interruptJump();
    checkIsInShowSwim();
    splash();
    checkInAndOutSafeArea();
    landed();
    // A role that died or became dizzy in the air keeps that state. Going on would replace it with
    // walking.
    if (isDiedState() || state_ == ROLE_STATE_DIZZY) return;

    setState(ROLE_STATE_MOVE);
    setWalking(true);
    if (targetPoint_.reached) movePointOver();
    else playMove();
}

// ---- where the jump button leads

Vec2 Role::getJumpTargetPoint() const {
    // How far diagonal jumps go along each axis. They are flat, because the ground is seen at a slant.
    constexpr float across = 0.8988f, up = 0.4384f;
    // Indexed by the direction's value, so the order must match the enum. Diagonal entries also
    // have a length of 1, so a jump to the upper right goes about 413 across and 202 up.
    static constexpr Vec2 ways[] = {{},      {0, 1},         {across, up}, {1, 0},       {across, -up},
                                    {0, -1}, {-across, -up}, {-1, 0},      {-across, up}};
    return landingPoint(ways[direction_] * buttonJumpLength);
}

Vec2 Role::getJumpPoint(Vec2 towards) const {
    Vec2 way = towards - getPosition();
    // Only the direction of the point counts: one that lies 300 across and 400 up is 500 away, and
    // the jump goes 276 across and 368 up. The check avoids a division by zero.
    return way.length() > 0 ? landingPoint(way * (buttonJumpLength / way.length())) : getPosition();
}

Vec2 Role::landingPoint(Vec2 way) const {
    Vec2 to = getPosition() + way;
    if (!getScene() || !getScene()->getGround()) return to;
    MapGround& ground = *getScene()->getGround();
    // A point that can't be reached is replaced by the one that FindPath finds for this start and
    // target. Without a scene or its ground, the point is returned as it is.
    if (!ground.isPixelAttainable(to)) {
        FindPath paths;
        paths.initMap(ground);
        to = paths.findValidPointFromTarget2Start(getPosition(), to);
    }
    // Keeps the landing point on the map, also when it needed no replacement.
    return {std::clamp(to.x, 0.0f, float(ground.map().width)), std::clamp(to.y, 0.0f, float(ground.map().height))};
}

// Afterimages are copies of the role's current picture, which stay behind and fade.
void Role::addGhost() {
    constexpr int opacity = 125, faint = 10;
    AnimationRo* body = figure_->seenBody();
    engine::Node* layer = getScene() ? getScene()->getEffectLayer(EffectLayer::front) : nullptr;
    // Without a layer or a current picture there is nothing to copy, and a transformed role leaves
    // no afterimages.
    if (!layer || getIsChangingFigure() || !body || !body->getSpriteFrame()) return;
    const engine::Node& drawn = *body->getNode();
    auto ghost = make<PictureNode>();
    ghost->show(body->getSpriteFrame());
    ghost->picture.flipX = body->isFlipX();
    ghost->setAnchorPoint(drawn.getAnchorPoint());
    ghost->setScale(drawn.getScaleX(), drawn.getScaleY());
    // The copy is a child of the layer and not of the role, so the role's place, the figure's
    // height and the picture's own offset are added up here.
    ghost->setPosition(getPosition() + Vec2{0, figure_->height()} + drawn.getPosition());
    ghost->setOpacity(opacity);
    ghost->runAction(engine::sequence(engine::fadeTo(ROLE_FAST_ROVE_GHOST_TIME, faint), engine::removeSelf()));
    layer->addNode(ghost);
}

}
