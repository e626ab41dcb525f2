/*
 * Moves the actor along a straight line to the target, with a looping animation and a trail.
 * onUpdate advances way_ by speed times dt, and at the end it reports the end point and completes.
 * Speed, animation, trail and report are virtual, so a derived dash changes these and keeps the
 * course of events.
 */
#include "qkgame/view/scene/states/action/RushState.h"

#include "core/utils/Clock.h"
#include "core/utils/Random.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

// Dashes that follow each other within this time look alike, as parts of one.
static constexpr std::int64_t sameRushActionSeconds = 1;

void RushState::onEnter(const ActorEnter& enter) {
    begin(enter.onComplete);
    way_ = StraightLine(so.getPosition(), enter.point);
    beginTrail();
    onCreateRo();
    so.updateDirection(enter.point);
    if (way_.isEmpty()) complete();
}

void RushState::onCreateRo() {
    if (so.getRo()) so.playStateAnimation(getActionId(), Loop::yes);
}

StateConsts::ModelAction RushState::getActionId() {
    if (so.getIsRideUp()) return StateConsts::Actions::RideMove;
    if (hasPlainJump(way_.targetPoint)) return StateConsts::Actions::Jump1;
    std::int64_t now = std::int64_t(gameClock().seconds());
    // The exchange stores the new time and returns the old one, so each dash is compared with the
    // one before. Dashes at 10, 11 and 12 seconds share an action, and one at 14 draws again.
    // Mounted actors and those with a plain jump have returned earlier and leave the time as it
    // is.
    if (now > std::exchange(preRushTime_, now) + sameRushActionSeconds) preRushAction_ = randomJumpAction();
    return preRushAction_;
}

StateConsts::ModelAction RushState::randomJumpAction() {
    constexpr std::array leaps{StateConsts::Actions::Jump1, StateConsts::Actions::Jump3, StateConsts::Actions::Atk4};
    return leaps[std::size_t(dice().between(0, int(leaps.size()) - 1))];
}

float RushState::speed() const { return StateConsts::RushSpeedDelta + float(so.getVo().getSpeed()); }

void RushState::onUpdate(double dt) {
    if (isComplete) return;
    float step = speed() * float(dt);
    if (way_.advance(step)) {
        so.getVo().setPosition(way_.currentPoint);
        leaveTrail(step, dt);
        return;
    }
    // Puts the actor exactly on the target, whatever was left of the last step.
    so.getVo().setPosition(way_.targetPoint);
    if (mainPlayer) reportEndPoint();
    complete();
}

void RushState::leaveTrail(float travelled, double dt) {
    reportOnTheWay(travelled, StateConsts::MoveType::FastMove);
    so.updateStatePositionHandler();
    if (!so.getIsRideUp()) checkGhost(dt, StateConsts::GhostOffsetTime_Rush);
}

void RushState::reportEndPoint() {
    SceneMessageSender::sendPlayerMoveStep(way_.targetPoint, StateConsts::MoveType::FastMove,
                                           BattleConsts::ROLE_FLY_STATE_NORMAL);
}
