/*
 * Moves and dresses a pet on the scene. The caller passes the owner to checkFollowToPlayer() along
 * with the elapsed seconds, and the owner's state decides whether the pet follows him or counts
 * towards a stroll. Following walks up to a middle distance and jumps beyond it, and a jump starts
 * a fade-in that shares currentBlinkTime_ with later calls. The figure is put together in
 * createRenderObject(), and the change handlers then swap single parts of it. Skill requests run
 * apart from this, and may walk the pet towards the target first.
 */
#include "qkgame/view/scene/scene_objects/companions/PetSo.h"

#include "core/utils/Math.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/CompanionVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/ModelParts.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/scene_objects/FigureParts.h"

#include <numbers>

using BattleConsts::PET_FOLLOW_STOP_DISTANCE;
using RenderObjectConsts::Parts;

static constexpr float petBlinkDistance = 600;
static constexpr double petBlinkTime = 0.5;
// The counter has to exceed this value, so with a time of 3 the pet skips 30 updates and strolls
// on the 31st. The real pause thus depends on the frame rate.
static constexpr int updatesBetweenStrolls = int(BattleConsts::PET_AUTO_RANDOM_MOVE_TIME) * 10;  // frames, not seconds

PetSo::PetSo(Ref<PetVo> vo, bool isMainPlayers) : ActorSo(vo), isMainPlayers_(isMainPlayers) {}

PetVo& PetSo::getVo() const { return static_cast<PetVo&>(*vo_); }

void PetSo::init() {
    ActorSo::init();
    getVo().listen<ObjectConsts::Events::PetRideChange>(scope(), [this](const ObjectConsts::Events::PetRideChange&) {
        // Without a picture there is nothing to rebuild; createRenderObject() reads the current
        // ride itself later on.
        if (!ro_) return;
        createMount();
        triggerStateCreateRo();
    });
}

void PetSo::createRenderObject(engine::Node& layer, engine::Node*, engine::Node*) {
    ActorSo::createRenderObject(layer);
    // The body comes first because its offset places the weapon.
    Vec2 offset = FigureParts::putBody(*ro_, getVo().getPetBodyModelId()).getOffset();
    FigureParts::putWeapon(*ro_, getVo().getPetWeaponModelId(), offset);
    createMount();
    // The title must exist before onNameChange(), which does nothing without it. Other players'
    // pets get no title, so say() has no effect on them.
    if (isMainPlayers_) ro_->createParts<TitleRo>(Parts::Title, BattleConsts::OBJ_TYPE_PET);
    onNameChange();
    triggerStateCreateRo();
    ro_->setReservedForRemove(true);
}

void PetSo::createMount() {
    const PetVo& record = getVo();
    FigureParts::StandingMount mount{record.getPetRideStandModelId(), record.getReplaceStandModelId(),
                                     record.getPetRideModelId()};
    FigureParts::putStandingMount(*ro_, mount);
}

void PetSo::onNameChange() {
    TitleRo* title = ro_->getParts<TitleRo>(Parts::Title);
    if (title && !getVo().getPetName().empty()) title->updateName(getVo().getPetName());
}

void PetSo::onBodyChange() {
    // A model id of 0 keeps the body that is already shown.
    if (!getVo().getPetBodyModelId()) return;
    FigureParts::putBody(*ro_, getVo().getPetBodyModelId());
    onWeaponChange();  // the weapon has the body's offset
}

void PetSo::onWeaponChange() {
    FigureParts::putWeapon(*ro_, getVo().getPetWeaponModelId(), FigureParts::getBodyOffset(*ro_));
    // An attack in progress is ended before the state is applied to the new weapon.
    if (isAttackState()) doIdle();
    triggerStateCreateRo();
}

void PetSo::say(const std::string& markup, float seconds) {
    if (TitleRo* title = ro_ ? ro_->getParts<TitleRo>(Parts::Title) : nullptr)
        title->updatePetDialogContent(markup, seconds);
}

void PetSo::setOpacity(int opacity) {
    if (!ro_) return;
    // The figure's own opacity is the upper limit: with a limit of 128, a request for 255 gives
    // 128, and one for 63 stays 63.
    ro_->getNode()->setOpacity(std::min(opacity, figureOpacity()));
}

void PetSo::keepNear(Vec2 owner) {
    // The pet lands on the owner's own position; at exactly 600 it stays where it is.
    if ((getPosition() - owner).length() > petBlinkDistance) getVo().updatePosData(owner);
}

void PetSo::checkFollowToPlayer(const ActorSo& owner, double seconds) {
    // The speed is copied on each call, so the pet keeps pace when the owner's speed changes.
    getVo().setSpeed(owner.getVo().getSpeed());
    if (owner.isMoveState() || owner.isJumpClassfyState() || owner.isRushState()) {
        // Holding the counter at 0 while he moves makes the wait for a stroll start when he stops.
        updatesSinceStroll_ = 0;
        doFollowMove(owner.getPosition(), seconds);
    } else if (owner.isIdleState()) {
        setOpacity(255);
        doRandomMove(owner.getPosition());
    }
}

void PetSo::doFollowMove(Vec2 owner, double seconds) {
    float distance = (getPosition() - owner).length();
    if (distance > BattleConsts::PET_TRIGGER_FOLLOW_DISTANCE) {
        Vec2 stop = Math::getDistantPoint2(owner, getPosition(), PET_FOLLOW_STOP_DISTANCE);
        // Up to the trigger distance the pet stays, from there to 600 it walks, and beyond 600 it
        // jumps to the stop point. The time added here makes currentBlinkTime_ nonzero, and that
        // is what starts the fade-in below.
        if (distance > petBlinkDistance) {
            doIdle();
            getVo().setPosition(stop);
            currentBlinkTime_ += seconds;
        } else {
            doMove(stop);
        }
    }
    fadeIn(seconds);
}

void PetSo::fadeIn(double seconds) {
    if (currentBlinkTime_ >= petBlinkTime) currentBlinkTime_ = 0;
    if (currentBlinkTime_ == 0) return setOpacity(255);
    // The opacity is set before the time advances. With updates of 0.125 seconds, the jump stores
    // 0.125 and shows int(63.75) = 63, the next update shows 127, and once 0.5 is reached the time
    // returns to 0 and the opacity to full.
    setOpacity(int(255 * currentBlinkTime_ / petBlinkTime));
    currentBlinkTime_ += seconds;
}

void PetSo::doRandomMove(Vec2 owner) {
    if (++updatesSinceStroll_ <= updatesBetweenStrolls) return;
    updatesSinceStroll_ = 0;
    auto angle = float(dice().fraction() * 2 * std::numbers::pi);
    // The goal lies on a circle around the owner: a fraction of 0.25 gives a quarter turn, which
    // is the point one stop distance along the y axis from him.
    doMove(owner + Vec2{std::cos(angle), std::sin(angle)} * PET_FOLLOW_STOP_DISTANCE);
}

void PetSo::doFollowAttack(int skillId, Vec2 target) {
    if (!ro_) return;
    setOpacity(255);
    doAttack(skillId, target);
}

// If the target is out of reach, the pet walks towards it for the length of the skill's range, and tries again.
void PetSo::sendUseSkill() {
    // Owner, target and skill are read afresh on each attempt, so a walk that ends after the
    // target is gone sends nothing.
    const MainPlayerSo* owner = sceneView()->getMainPlayer();
    const BaseSo* target = owner ? owner->getTarget() : nullptr;
    int skillId = getVo().getPetSkillId();
    if (!target || !skillId) return;

    auto range = float(getVo().getPetSkillDis(skillId) * BattleConsts::GRID_LENGTH);
    if (Math::isInCircle(getPosition(), target->getPosition(), range, target->getVolume()))
        return SceneMessageSender::sendUsePetSkill(skillId, {owner->getTargetID()});
    // A range of 0 would give a walk without length, whose end would try again from the same spot.
    // With a range of 300 and a still target 700 away, ignoring its volume, two walks leave 400
    // and then 100, and the request goes out.
    if (range > 0)
        doMove(getPosition() + getTargetVector(target->getPosition(), range), [this] {
            doIdle();
            sendUseSkill();
        });
}
