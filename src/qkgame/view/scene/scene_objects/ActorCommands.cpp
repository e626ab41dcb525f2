/*
 * Turns orders to an actor into state changes, with the point, skill and completion packed into
 * the data for entering the state. A path is a chain of such orders: doMovePath() stores it, and
 * each step carries walkOn_ as its completion, which starts the next step. An order from elsewhere
 * carries a different completion, so the chain ends there. Dying and reviving are forced; the
 * other orders can be refused by the current state.
 */
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"
#include "qkgame/view/scene/states/actor/ReactionStates.h"

using StateConsts::States;

// Ignores commands from effects and timers that outlive the actor.
void ActorSo::changeState(States to, const ActorEnter& enter) {
    if (!dead()) states_.changeState(to, enter);
}

void ActorSo::doIdle() { changeState(States::Idle); }

void ActorSo::doMove(Vec2 point, Completion onComplete) {
    currentMoveTargetPt_ = point;
    changeState(States::Move, {.point = point, .onComplete = orIdle(onComplete)});
}

std::optional<Vec2> ActorSo::getCurMoveTargetPt() const {
    // The point stays stored after the walk has ended, so the state decides whether it still
    // counts.
    if (!isMoveState()) return {};
    return currentMoveTargetPt_;
}

void ActorSo::doJump(Vec2 point, JumpOrder order, Completion onComplete) {
    changeState(States::Jump,
                {.point = point, .onComplete = orIdle(onComplete), .secondJump = order == JumpOrder::second});
}

void ActorSo::doFly(Vec2 point, Completion onComplete) {
    changeState(States::Fly, {.point = point, .onComplete = orIdle(onComplete)});
}

void ActorSo::doRush(Vec2 point, Completion onComplete) {
    changeState(States::Rush, {.point = point, .onComplete = orIdle(onComplete)});
}

void ActorSo::doSkill2Rush(Vec2 point, Completion onComplete) { doRush(point, onComplete); }

bool ActorSo::doAttack(int skillId, std::optional<Vec2> aim, Completion onComplete) {
    currentSkillID_ = skillId;
    // Asked beforehand because changeState() doesn't report a refusal, and the caller must learn
    // whether the attack has begun.
    if (dead() || !states_.canChangeTo(States::Attack)) return false;
    changeState(States::Attack,
                {.point = aim.value_or(getFrontAttackPoint()), .onComplete = orIdle(onComplete), .skillId = skillId});
    return true;
}

void ActorSo::doGather(int skillId, Completion onComplete) {
    changeState(States::Gather, {.onComplete = orIdle(onComplete), .skillId = skillId});
}

void ActorSo::doHurt(Completion onComplete) { changeState(States::Hited, {.onComplete = orIdle(onComplete)}); }

void ActorSo::doBeatBack(Vec2 to, Completion onComplete) {
    changeState(States::BeatBack, {.point = to, .onComplete = orIdle(onComplete)});
}

void ActorSo::doBeatFly(Vec2 from, Completion onComplete, double delay) {
    changeState(States::BeatFly, {.point = from, .onComplete = orIdle(onComplete), .delay = delay});
}

void ActorSo::doDizzy() { changeState(States::Dizzy); }

// When one stun has ended, another may still hold the actor.
void ActorSo::stopDizzy() {
    if (getVo().isStunned()) return;
    // The actor may be in another state, for instance if that state refused the stun. Then the
    // cast gives null and just the idle order remains.
    if (auto* dizzy = dynamic_cast<DizzyState*>(getCurState())) dizzy->stopDizzy();
    doIdle();
}

void ActorSo::doDied(Completion onComplete) {
    // The completion is passed on even if empty. With orIdle() the end of dying would order the
    // dead actor to stand idle.
    if (!dead()) states_.changeStateForce(States::Died, {.onComplete = onComplete});
}

void ActorSo::doRelive() {
    if (!dead()) states_.changeStateForce(States::Idle);
}

void ActorSo::doMovePath(MovePath path, Completion onComplete) {
    // An empty path leaves the current walk alone, and the new completion is dropped.
    if (path.empty()) return;
    StateConsts::RoleMoveType next = path.front().moveType;
    bool isJump = next == StateConsts::MoveType::Jump || next == StateConsts::MoveType::DoubleJump;
    if (isAttackState() && !walksAtOnce() && !isJump) {
        path_ = std::move(path);  // he walks the rest of it after the attack
        return doAttackMove(path_);
    }
    // A first point under the actor's feet is skipped: at (10,20), the path (10,20), (40,20)
    // starts at index 1. If it is the sole point, the walk completes at once. This must be read
    // before the path is moved away below.
    pathIndex_ = path.front().point == getPosition() ? 1 : 0;
    path_ = std::move(path);
    moveCompleteCallback_ = std::move(onComplete);
    // Another player who moves on has landed, but perhaps not yet on this screen. Then his landing continues the path.
    bool mustLandFirst = isJumpState() && !states_.canChangeTo(isJump ? States::Jump : States::Move);
    if (walksAtOnce() || !mustLandFirst) walkNextPoint();
}

void ActorSo::walkNextPoint() {
    if (isOnLastPathPoint()) {
        // Taken out first and run last: it may order a new path with its own completion, which
        // clearing afterwards would erase, and idling afterwards would stop what it began.
        Completion onComplete = std::exchange(moveCompleteCallback_, {});
        doIdle();
        return onComplete();
    }
    // The point is copied and the index advanced before the order is given, so a step that
    // completes at once, or replaces the path, finds both in order.
    auto [point, moveType] = path_[pathIndex_++];
    switch (moveType) {
    case StateConsts::MoveType::FastMove: return doRush(point, walkOn_);
    case StateConsts::MoveType::Jump: return doJump(point, JumpOrder::first, walkOn_);
    case StateConsts::MoveType::DoubleJump: return doJump(point, JumpOrder::second, walkOn_);
    case StateConsts::MoveType::Fly: return doFly(point, walkOn_);
    case StateConsts::MoveType::Skill2Rush: return doSkill2Rush(point, walkOn_);
    default: return doMove(point, walkOn_);
    }
}

void ActorSo::doMovePathAndAttack(MovePath path, int skillId, ActorId target, std::optional<Vec2> aim,
                                  Completion onComplete) {
    // The target is set on arrival, not at departure. An interrupted walk or an empty path brings
    // no attack.
    doMovePath(std::move(path), [=, this] {
        setTargetID(target);
        doAttack(skillId, aim, onComplete);
    });
}

void ActorSo::doAttackMove(const MovePath& path) {
    if (ActorState* state = getCurState(); state && !path.empty()) state->setAttackMovePt(path.back().point);
}
