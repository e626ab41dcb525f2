/*
 * Turns a role's state into its pose and movement. Requests such as walk(), useSkill() and
 * doDizzy() only set state_ and dirty_; act() later runs the matching action once. A walk then
 * goes on frame by frame: update() moves the role by velocity_ towards targetPoint_, and
 * movePointOver() takes the next point from way_ or goes back to waiting. The end of a pose or a
 * stun also leads through ROLE_STATE_WAIT and dirty_.
 */
#include "config/SkillRow.h"
#include "core/utils/Math.h"
#include "platform/engine/Action.h"
#include "qkgame/earlier/actors/Role.h"
#include "qkgame/earlier/actors/StageScene.h"

using namespace BattleDefine;

namespace earlier {

static constexpr float usualPose = 0.5f;  // seconds

static bool isSamePoint(Vec2 a, Vec2 b) { return Math::isNumEqual(a.x, b.x) && Math::isNumEqual(a.y, b.y); }

bool Role::act() {
    if (!dirty_) return false;
    // Cleared before the action, because an action may set it again: with a masked rider, skill()
    // ends in resetToStand(), whose wait has to run at the next act().
    dirty_ = false;
    action();
    return true;
}

void Role::action() {
    switch (state_) {
    case ROLE_STATE_WAIT: return wait();
    case ROLE_STATE_MOVE: return move();
    case ROLE_STATE_SKILL: return skill();
    case ROLE_STATE_DIZZY: return dizzy();
    case ROLE_STATE_JUMP: return jump();
    case ROLE_STATE_DIE: return die();
    default: return;
    }
}

// ---- standing, stunned, dead

void Role::wait() { playStand(); }

void Role::resetToStand() {
    setWalking(false);
    targetPoint_ = {.at = getPosition(), .reached = true};
    way_.clear();
    // dizzy() comes through here too; changing to WAIT would end the stun as soon as it began.
    if (state_ == ROLE_STATE_DIZZY) return;
    setState(ROLE_STATE_WAIT);
    dirty_ = true;
}

void Role::dizzy() {
    interruptJump();
    resetToStand();
    playStand();
}

void Role::doDizzy() {
    if (isDiedState()) return;
    setState(ROLE_STATE_DIZZY);
    dirty_ = true;
}

void Role::stopDizzy() {
    // A stun that is still in the record keeps the role dizzy, so the end of one stun does not cut
    // another short.
    if (isDiedState() || getVo().isStunned()) return;
    setState(ROLE_STATE_WAIT);
    dirty_ = true;
}

void Role::die() {
    if (getScene()) getScene()->onDied(*this);
    setWalking(false);
    targetPoint_ = {.at = getPosition(), .reached = true};
    doDie();
}

void Role::doDie() { playDie(); }

void Role::setHp(std::int64_t hp) {
    if (!isDiedState()) getVo().setHp(hp);
}

// ---- a skill's pose

void Role::useSkill(int skillId) {
    if (isDiedState() || state_ == ROLE_STATE_DIZZY || contains(SKILL_XP_LIST, skillId)) return;
    const SkillRow* row = conf::skill().find(skillId);
    if (!row) return warnOnce("skillId:" + std::to_string(skillId) + " not exist!");
    stopAction(skillResetAct_);  // else the previous attack's timer would end this pose
    way_.clear();
    figure_->attackSeconds = float(row->pose_time) / 1000;
    if (const Role* target = getTarget()) {
        Vec2 from = getPosition(), to = target->getPosition();
        Direction direction =
            isMonsterType() ? Math::getDirectionByPointForMonster(from, to) : Math::getDirectionByPoint(from, to);
        // Two roles on the same point give no direction to look in, so the old one stays.
        if (direction != DIRECTION_NIL && from != to) setDirection(direction);
    }
    setState(ROLE_STATE_SKILL);
    dirty_ = true;
}

void Role::skill() {
    setWalking(false);
    if (!isJumping()) targetPoint_.reached = true;
    if (figure_->isRiderMasked()) return resetToStand();
    playAttack();
    float drawn = figure_->get(Figure::body) ? figure_->get(Figure::body)->getTotalTime(figure_->action()) : 0;
    // The row's pose_time comes first, then the length of the body's animation, then usualPose.
    // With pose_time 0 and an animation of 0.8 s the pose lasts 0.8 s; without a body it lasts 0.5
    // s.
    float pose = figure_->attackSeconds > 0 ? figure_->attackSeconds : drawn > 0 ? drawn : usualPose;
    skillResetAct_ = runAction(engine::sequence(engine::delay(pose), engine::call([this] {
        skillResetAct_ = nullptr;
        // A stun, a death or a new walk during the pose has already changed the state, and the
        // timer must not turn that into waiting.
        if (state_ == ROLE_STATE_SKILL) skillEnded();
    })));
}

void Role::skillEnded() {
    setState(ROLE_STATE_WAIT);
    dirty_ = true;
}

// ---- walking

void Role::setWalking(bool walking) {
    walking_ = walking;
    setUpdating(walking || updatesAlways());
}

void Role::update(float seconds) {
    Obj::update(seconds);
    if (walking_) onRoleFrameMove(seconds);
}

void Role::walk(std::vector<MovePoint> way) {
    while (!way.empty() && isSamePoint(way.front().at, getPosition())) way.erase(way.begin());
    // Nothing has been changed yet, so a way that ends where the role stands leaves its current
    // state and path alone.
    if (way.empty()) return;
    targetPoint_ = way.front();
    way.erase(way.begin());
    way_ = std::move(way);
    updateDirection(targetPoint_.at);
    setState(ROLE_STATE_MOVE);
    dirty_ = true;
}

void Role::move() {
    startMove();
    // For a jump point startMove() calls jumpTo() instead of walking, so the state is checked
    // again before the steps begin.
    if (state_ == ROLE_STATE_MOVE) setWalking(true);
}

void Role::startMove() {
    ghostTime_ = 0;
    RoleMoveType type = targetPoint_.type;
    if (type == ROLE_MOVE_TYPE_JUMP || type == ROLE_MOVE_TYPE_DOUBLE_JUMP) {
        setWalking(false);
        jumpCount_ = std::max(0, jumpCount_ - 1);
        jumpTo(targetPoint_.at);
        return;
    }
    moveType_ = type;
    if (type == ROLE_MOVE_TYPE_FAST) onDash();
    if (!figure_->hop) playMove(type);
    updateMoveSpeed();
}

void Role::updateMoveSpeed() {
    Vec2 way = targetPoint_.at - getPosition();
    velocity_ = {};
    // Also keeps the division below from a length of 0. Otherwise a way of (30, 40) at speed 100
    // has length 50 and gives the velocity (60, 80).
    if (targetPoint_.reached || isSamePoint(targetPoint_.at, getPosition())) return;
    float speed = ROLE_MOVE_SPEED + getSpeed() + (targetPoint_.type == ROLE_MOVE_TYPE_FAST ? ROLE_FAST_MOVE_SPEED : 0);
    velocity_ = way * (speed / way.length());
}

// Does this step pass the target along one axis? Then the target is reached.
static bool passes(Vec2 at, Vec2 step, Vec2 target) {
    auto passed = [](float at, float step, float target) {
        return (step > 0 && at >= target) || (step < 0 && at <= target);
    };
    return passed(at.x, step.x, target.x) || passed(at.y, step.y, target.y);
}

void Role::onRoleFrameMove(float seconds) {
    if (targetPoint_.reached) return movePointOver();
    Vec2 step = velocity_ * seconds, next = getPosition() + step;
    // With x at 90, a step of 15 and a target of 100, next is 105: the role arrives and is put on
    // exactly 100. One axis is enough because the step points straight at the target. The
    // isSamePoint() test covers a zero velocity, which never passes anything.
    bool arrives = isSamePoint(getPosition(), targetPoint_.at) || passes(next, step, targetPoint_.at);
    bool leavesGhosts = moveType_ == ROLE_MOVE_TYPE_FAST || moveType_ == ROLE_MOVE_TYPE_DOUBLE_JUMP ||
                        (moveType_ == ROLE_MOVE_TYPE_JUMP && getIsFlyMap());
    ghostTime_ += seconds;
    if (!arrives && leavesGhosts && ghostTime_ >= ROLE_FAST_ADD_GHOST_TIME) {
        ghostTime_ = 0;
        addGhost();
    }
    setPosition(arrives ? targetPoint_.at : next);
    getVo().setPosition(getPosition());
    getVo().update();
    moveAcross(step, arrives);
    if (!arrives) return;
    targetPoint_.reached = true;
    movePointOver();
}

// During a jump the role only stops walking, and continues after its landing.
void Role::movePointOver() {
    if (jumpAct_) return setWalking(false);
    while (!way_.empty() && isSamePoint(way_.front().at, getPosition())) way_.erase(way_.begin());
    if (way_.empty()) {
        setWalking(false);
        setState(ROLE_STATE_WAIT);
        dirty_ = true;
        // Sent last, so that a listener can call walk() at once without its new state being
        // overwritten by WAIT.
        return dispatch(MovePathComplete{});
    }
    targetPoint_ = way_.front();
    way_.erase(way_.begin());
    updateDirection(targetPoint_.at);
    // Called directly, not through dirty_, so the role goes on to the next point without standing
    // still in between.
    startMove();
}

}
