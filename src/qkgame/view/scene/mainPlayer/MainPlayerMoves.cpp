/*
 * Tells the server of each kind of movement and hands the movement itself to PlayerSo. Walks,
 * rocker steps, jumps and the two dashes share two reports: one names the destination, the other
 * the present position. A jump sends its starting position first and then the landing point. Both
 * dashes also set the time from which the next one is allowed.
 */
#include "config/SystemParamRow.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/util/CommandQueueUtill.h"

static constexpr int textNoJumpWhileEscorting = 44014;
static constexpr int paramSkill2RushSeconds = 234;

// Call it before a move with an onComplete: a move of length 0 ends at once, and onComplete may report the next
// destination.
static void reportDestination(StateConsts::RoleMoveType moveType, Vec2 to) {
    SceneMessageSender::sendPlayerMove(moveType, BattleConsts::ROLE_FLY_STATE_NORMAL, to);
}

static void reportPosition(StateConsts::RoleMoveType moveType, Vec2 at) {
    SceneMessageSender::sendPlayerMoveStep(at, moveType, BattleConsts::ROLE_FLY_STATE_NORMAL);
}

void MainPlayerSo::doMove(Vec2 point, Completion onComplete) {
    // A new walk replaces whatever was waiting.
    CommandQueueUtill::clearCommand();
    reportDestination(StateConsts::MoveType::Move, point);
    PlayerSo::doMove(point, std::move(onComplete));
    // It measures the path, so the move must have been set up first.
    checkShowHorse();
    eventBus().dispatch(Event::MainUIHideCollectBar{});
}

void MainPlayerSo::setIsAutoFindingState(bool autoFind, bool force) {
    // force sends the event even if the value stays the same.
    if (autoFind == autoFind_ && !force) return;
    autoFind_ = autoFind;
    eventBus().dispatch(Event::BehaviorChange{});
}

void MainPlayerSo::forceSyncMove() {
    reportDestination(StateConsts::MoveType::Move, getPosition());
    forceSyncMoveStep();
}

void MainPlayerSo::forceSyncMoveStep() { reportPosition(StateConsts::MoveType::Move, getPosition()); }

void MainPlayerSo::doRockerMove(Vec2 destination, std::optional<Vec2> rawTarget) {
    rockerTargetDirection_ = destination - getPosition();
    if (!getCanChangeToMove()) return;

    // With a raw target the figure keeps its direction during the call and then turns to that
    // target, not to the destination, which may differ.
    getDirState().setLock(rawTarget.has_value());
    PlayerSo::doMove(destination, keepWalking_);  // no stop between two steps
    getDirState().setLock(false);
    if (rawTarget) updateDirection(*rawTarget);

    // This report may follow the move, as keepWalking_ does nothing and so can't report a later
    // destination first.
    reportDestination(StateConsts::MoveType::Move, destination);
    forceSyncMoveStep();
}

void MainPlayerSo::doRockerStand() {
    rockerTargetDirection_.reset();
    forceSyncMove();
    doIdle();
}

bool MainPlayerSo::mayJumpOrSay() const {
    if (!getIsConvoying()) return getStates().canChangeTo(StateConsts::States::Jump);
    refuse(textNoJumpWhileEscorting);
    return false;
}

void MainPlayerSo::doJump(Vec2 point, JumpOrder order, Completion onComplete) {
    if (!mayJumpOrSay() || !network().isEnterGame) return;
    auto moveType = order == JumpOrder::second ? StateConsts::MoveType::DoubleJump : StateConsts::MoveType::Jump;
    reportPosition(moveType, getPosition());
    reportDestination(moveType, point);
    bool isFromTheAir = isJumpState();
    // A jump from the air without its own onComplete keeps that of the jump before it. If the
    // first jump was given A and the second nothing, A is passed on to the second.
    if (onComplete || !isFromTheAir) afterJump_ = orIdle(std::move(onComplete));
    // A waiting order takes the place of goOn.
    PlayerSo::doJump(point, order, [this, goOn = afterJump_] {
        if (!doWaitingCommand()) goOn();
    });
}

bool MainPlayerSo::getCanFastMove(Vec2 target, float targetVolume) const {
    if (getIsChangingFigure() || getFastMoveIsCd()) return false;
    // For a target of volume 30 he may start almost 30 farther away than for a bare point.
    return Math::distance(getPosition(), target) < BattleConsts::ROLE_FAST_MOVE_LENGTH + targetVolume;
}

void MainPlayerSo::doRush(Vec2 point, Completion onComplete) {
    reportDestination(StateConsts::MoveType::FastMove, point);
    float coolDown = getVo().getIsInPkState() ? BattleConsts::ROLE_FAST_MOVE_FIGHT_STATUS_CD
                                              : BattleConsts::ROLE_FAST_MOVE_NORMAL_CD;
    // Counted from the start of the dash: at server time 1000, a value of 5 gives 1005.
    fastMoveNextTime_ = gameClock().getServerTime() + std::int64_t(coolDown);
    PlayerSo::doRush(point, std::move(onComplete));
}

void MainPlayerSo::doSkill2Rush(Vec2 point, Completion onComplete) {
    reportDestination(StateConsts::MoveType::Skill2Rush, point);
    skill2RushNextTime_ = gameClock().getServerTime() + conf::systemParam(paramSkill2RushSeconds);
    PlayerSo::doSkill2Rush(point, std::move(onComplete));
}
