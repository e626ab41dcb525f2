/*
 * Walks the actor along one straight line by speed times elapsed time, then puts him exactly on
 * the target and completes. On the way the main player sends two kinds of message, each with its
 * own distance counter: where he is, and a point ahead of him. Both are sent a last time on
 * arrival.
 */
#include "qkgame/view/scene/states/actor/MoveState.h"

#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"
#include "qkgame/view/scene/util/SceneUtil.h"

static void reportStep(Vec2 at) {
    SceneMessageSender::sendPlayerMoveStep(at, StateConsts::MoveType::Move, BattleConsts::ROLE_FLY_STATE_NORMAL);
}

static void reportHeading(Vec2 to) {
    SceneMessageSender::sendPlayerMove(StateConsts::MoveType::Move, BattleConsts::ROLE_FLY_STATE_NORMAL, to);
}

// Carries the excess over instead of starting from zero: with a limit of 50, a count of 45 and a
// step of 8 make 53, which passes and leaves 3.
static bool passes(float& count, float step, float limit) {
    count += step;
    if (count <= limit) return false;
    count -= limit;
    return true;
}

void MoveState::onEnter(const ActorEnter& enter) {
    begin(enter.onComplete);
    line_ = StraightLine(so.getPosition(), enter.point);
    onCreateRo();
    if (line_.isEmpty()) return complete();
    so.updateDirection(enter.point);

    // Walks in a chain share the counters, so many short walks still report at the usual
    // distances.
    if (so.getStates().getPreStateID() != StateConsts::States::Move)
        accuSynStepDistance_ = accuSynPositionDistance_ = 0;
}

void MoveState::onCreateRo() {
    if (!so.getRideIsChanging())
        so.playStateAnimation(so.getActionByMount(StateConsts::Actions::Move, StateConsts::Actions::RideMove),
                              Loop::yes);
}

void MoveState::onUpdate(double seconds) {
    if (isComplete) return;
    float step = float(so.getVo().getSpeed() * seconds);
    if (!line_.advance(step)) return arrive();

    so.getVo().setPosition(SceneUtil::keepOffTheEdge(line_.currentPoint));
    if (so.isMainPlayerType()) reportOnTheWay(step);
    so.updateStatePositionHandler();
}

void MoveState::reportOnTheWay(float step) {
    constexpr float lookAhead = BattleConsts::ROLE_SYN_MAX_DISTANCE;
    if (passes(accuSynStepDistance_, step, BattleConsts::ROLE_SYN_POSITION_MAX_DISTANCE)) reportStep(so.getPosition());
    if (passes(accuSynPositionDistance_, step, lookAhead)) reportHeading(line_.ahead(lookAhead));
}

void MoveState::arrive() {
    so.getVo().setPosition(line_.targetPoint);
    if (so.isMainPlayerType()) {
        reportStep(line_.targetPoint);
        reportHeading(line_.targetPoint);
    }
    // Comes last, as the completion may start the next walk.
    complete();
}
