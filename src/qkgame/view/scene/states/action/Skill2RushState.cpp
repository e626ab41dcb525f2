/*
 * Gives the general dash its own animation, afterimages and report, and sends no positions on the
 * way.
 */
#include "qkgame/view/scene/states/action/Skill2RushState.h"

#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

StateConsts::ModelAction Skill2RushState::getActionId() {
    return hasPlainJump(way_.targetPoint) ? StateConsts::Actions::Jump1 : randomJumpAction();
}

void Skill2RushState::leaveTrail(float, double dt) {
    if (so.getIsRideUp()) return;
    checkGhost(dt, StateConsts::GhostOffsetTime_Skill2Rush, StateConsts::GhostTransparent_Skill2Rush);
}

void Skill2RushState::reportEndPoint() {
    SceneMessageSender::sendPlayerMoveStep(way_.targetPoint, StateConsts::MoveType::Skill2Rush,
                                           BattleConsts::ROLE_FLY_STATE_NORMAL);
}

// An interrupted dash still reports its end point and notes the interruption before complete()
// runs the callback. After a normal end there is nothing left to do.
void Skill2RushState::onLeave(int) {
    if (isComplete) return;
    if (mainPlayer) {
        reportEndPoint();
        mainPlayer->noteAttackInterrupted();
    }
    complete();
}
