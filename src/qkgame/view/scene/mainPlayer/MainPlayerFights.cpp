/*
 * Carries out the main player's attacks and gathering, and keeps track of his target. An attack
 * that can't begin now waits in the command queue; one that ends goes through afterAttack, which
 * picks what follows. setTargetID marks the target and listens to it, and resetPreTarget undoes
 * both, so the mark and the listeners belong to one target at a time.
 */
#include "qkgame/SceneEvents.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/scene_objects/companions/PetSo.h"
#include "qkgame/view/scene/states/actor/GatherState.h"
#include "qkgame/view/scene/util/CommandQueueUtill.h"
#include "qkgame/view/skill/SkillConsts.h"

bool MainPlayerSo::doAttack(int skillId, std::optional<Vec2> aim, Completion onComplete) {
    // This one skill may cut off an attack that is still running.
    bool interruptsAttack = isAttackState() && skillId == SkillConsts::ICE_SKY_DEFINE::SKILL_ID;
    if (!getCanChangeToAttack() && !interruptsAttack) {
        // onComplete waits with the order; doWaitingCommand hands it back to this method later.
        CommandQueueUtill::addCommand(CommandQueueUtill::Atk{skillId, aim, std::move(onComplete)});
        return false;
    }
    doPlayerRideStand();
    Completion completion = afterAttack_;
    if (onComplete) {
        // onComplete runs first, so afterAttack sees an order that it has queued.
        completion = [this, onComplete] {
            onComplete();
            afterAttack();
        };
    }
    PlayerSo::doAttack(skillId, aim.value_or(getFrontAttackPoint()), std::move(completion));
    SceneMessageSender::sendPlayerMove(StateConsts::MoveType::Move, BattleConsts::ROLE_FLY_STATE_NORMAL, getPosition());
    return true;
}

void MainPlayerSo::afterAttack() {
    if (std::exchange(attackIsInterrupted_, false)) return;
    doIdle();
    // A waiting order comes before the automatic skill, which in turn needs a target.
    bool mayAttackOn = CommandQueueUtill::getCommandNum() == 0 && getTargetID() != ActorId::None;
    if (mayAttackOn && OnHookController::tryAutoSkillOnce()) return;
    doWaitingCommandOrIdle();
}

void MainPlayerSo::onPlayerSkillUseHandler() {
    if (PetSo* pet = getPetSo()) pet->sendUseSkill();
}

void MainPlayerSo::gather(ActorId objectId) {
    // He stops and dismounts before the request, which carries his position.
    if (isMoveState() || isRushState()) doRockerStand();
    if (getIsRideUp()) doPlayerRideChange(false, {}, Motion::none);
    setGatherId(objectId);
    setTargetID(objectId);
    BaseSo* thing = sceneView()->getObject(objectId);
    if (!thing) return;
    SceneMessageSender::sendUseSkill(StateConsts::GatherSkillID, thing->getPosition(), getPosition(), {objectId});
    OnHookController::onGatherRequest();
}

void MainPlayerSo::doMovePathAndGather(MovePath path, ActorId objectId) {
    doMovePath(std::move(path), [this, objectId] { gather(objectId); });
}

MainPlayerSo::GatherInfo MainPlayerSo::getGatherInfo() const {
    // The cast below is valid only in this state.
    if (!isGatherState()) return {};
    auto [seconds, text] = static_cast<GatherState*>(getStates().getCurState())->getGatherInfo();
    return {seconds, text};
}

void MainPlayerSo::setTargetID(ActorId id) {
    if (id == getObjId()) id = ActorId::None;
    resetPreTarget();
    PlayerSo::setTargetID(id);
    // The event carries the new id but the type of the previous target. The same step clears the
    // type, which is set again below only for a monster.
    eventBus().dispatch(Event::MainPlayerTargetChange{id, std::exchange(targetType_, {})});

    BaseSo* target = getTarget();
    if (!target) return;
    if (target->isMonsterType()) targetType_ = static_cast<MonsterVo&>(target->getVo()).getType();
    markedTarget_ = target;
    target->setChoosed(true);
    target->getVo().listen<ObjectConsts::Events::UnRegisterToAoi>(whileTargeting_, this, &MainPlayerSo::onTargetGone);
    if (!target->isPlayerType()) return;
    auto* player = dynamic_cast<const ActorVo*>(&target->getVo());  // or a monster that looks like one
    if (!player) return;
    // A player's death counts as his going, without waiting for him to leave the map.
    target->getVo().listen<ObjectConsts::Events::HpChange>(whileTargeting_, [this, player](auto&) {
        if (player->isDead()) onTargetGone();
    });
}

// Unlike setTargetID with None, this sends no event.
void MainPlayerSo::resetTargetID() {
    resetPreTarget();
    targetType_.reset();
    PlayerSo::setTargetID(ActorId::None);
}

void MainPlayerSo::resetPreTarget() {
    if (markedTarget_) markedTarget_->setChoosed(false);
    markedTarget_ = {};
    whileTargeting_.end();
}

void MainPlayerSo::onTargetGone() {
    setTargetID(ActorId::None);
    if (isGatherState()) eventBus().dispatch(Event::MainUIHideCollectBar{});
}
