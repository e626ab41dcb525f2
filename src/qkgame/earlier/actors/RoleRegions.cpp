// A role's buffs and speech, and the effects of the ground on it.

#include "config/BuffRow.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "platform/base/Change.h"
#include "qkgame/earlier/actors/Role.h"
#include "qkgame/earlier/actors/StageScene.h"
#include "qkgame/view/render/parts/BubbleRo.h"
#include "qkgame/view/render/parts/BuffRo.h"

namespace earlier {

// For a jump in position without steps: draw order, opacity and swimming are brought up to date at
// once, not after the distances that moveAcross() waits for.
void Role::putAt(Vec2 at) {
    setPosition(at);
    updateZOrder();
    updateAlpha();
    checkIsInShowSwim();
}

// ---- after each step

void Role::moveAcross(Vec2 step, bool arrives) {
    // Opacity is looked up again only after enough distance has been covered, which spares a
    // ground lookup in most frames.
    sinceAlpha_ += step.length();
    if (sinceAlpha_ >= BattleDefine::ROLE_DISPLAY_UPDATE_DISTANCE) {
        sinceAlpha_ = 0;
        updateAlpha();
    }
    checkIsInShowSwim();
    sinceZOrder_ += std::abs(step.y);
    // Only vertical travel counts for the draw order. On arrival a smaller remainder is used up as
    // well, or a role could stop with an outdated order; after a purely horizontal way there is
    // nothing to update.
    if (sinceZOrder_ >= BattleDefine::ROLE_ZORDER_UPDATE_DISTANCE || (arrives && sinceZOrder_ > 0)) {
        sinceZOrder_ = 0;
        updateZOrder();
    }
}

void Role::updateAlpha() {
    if (getScene())
        setOpacity(getScene()->isOn(groundHidden, getPosition()) ? BattleDefine::ROLE_TRANSLUCENCE_VALUE : 255);
}

// A role that jumps across water swims only if it will land in it.
void Role::checkIsInShowSwim() {
    if (!getScene()) return;
    // On a fly map a target in water counts only when way_ is empty, since otherwise another point
    // follows it.
    bool landsInWater = getScene()->isOn(groundSwim, targetPoint_.at) && (!getIsFlyMap() || way_.empty());
    bool swims =
        getScene()->isOn(groundSwim, getPosition()) && (state_ != BattleDefine::ROLE_STATE_JUMP || landsInWater);
    // This runs after each step, so the pose is replayed only when swimming begins or ends.
    if (!changeTo(figure_->swims, swims)) return;
    figure_->replay();
    updateHeight();
    swimmingChanged();
}

void Role::checkInAndOutSafeArea() {
    if (!getScene() || getIsFlyMap() || isJumping()) return;  // only the landing point counts
    if (!changeTo(isSafe_, getScene()->isOn(groundSafe, getPosition()))) return;
    safeAreaChanged();
    getScene()->onSafeAreaChanged(*this, isSafe_);
}

// Tells the caller whether the effect was played. The swimming state is refreshed before it is
// tested, as it may still date from the middle of a jump.
bool Role::playDieInShoalEffect() {
    StageScene* scene = getScene();
    Vec2 at = getPosition();
    checkIsInShowSwim();  // a jump across the water ends with the death
    if (!scene || (!scene->isOn(groundShoal, at) && !getIsSwimState())) return false;
    scene->playEffect(BattleDefine::FLY_DIE_END_EFFECT_ID, EffectLayer::roles, at);
    return true;
}

// ---- hit points and buffs

// A role without hit points dies, whatever the reason.
void Role::listenToRecord() {
    using namespace ObjectConsts::Events;
    getVo().listen<HpChange>(lifetime(), [this](const HpChange&) {
        // The second test lets a death begin only once, even if the hit points of a dying role
        // change again.
        if (!getVo().isDead() || state_ == BattleDefine::ROLE_STATE_DIE) return;
        setState(BattleDefine::ROLE_STATE_DIE);
        dirty_ = true;
    });
    getVo().listen<MoveDataChange>(lifetime(), [this](const MoveDataChange&) {
        // velocity_ is worked out at the start of each point, so a change of speed on the way
        // needs a new calculation. A jump does not use it.
        if (isMoveState() && !isJumping()) updateMoveSpeed();
    });
    getVo().listen<AddBuff>(lifetime(), [this](const AddBuff& added) { showBuff(added.buff); });
    getVo().listen<RemoveBuff>(lifetime(), [this](const RemoveBuff& removed) {
        if (buffs_) buffs_->removeBuffEffect(removed.buffId);
    });
}

void Role::updateBuffListShow() {
    // Loops over a copy: showing a buff can have effects of its own, and a change to the record's
    // list must not disturb the loop.
    for (const auto& [id, buff] : std::map(getVo().getBuffList())) showBuff(buff);
}

void Role::showBuff(const BuffVo& buff) {
    const BuffRow* row = conf::buff_data().find(buff.buffId);
    if (!row) return warnOnce("no buff " + std::to_string(buff.buffId));
    if (isMonsterType() && row->fid == BattleDefine::BUFF_TYPE_SPEED_DOWN) return;
    // The holder is made for the first buff and again after removeAllBuff(), so other code has to
    // expect a null buffs_.
    if (!buffs_) {
        buffs_ = make<BuffRo>();
        buffs_->setOwner(this);
        buffs_->setParent(this);
        buffs_->setHeight(figure_->height());
    }
    updateBuffVisibility();
    buffs_->addBuffEffect(buff.buffId);  // even if hidden: it may stun the player
    bool isFromPlayer = buff.attackerId == actorId(master().attributes().playerId);
    if (isFromPlayer && getScene()) getScene()->showBuffWord(buff.buffId);
}

void Role::updateBuffVisibility() {
    if (buffs_) buffs_->setVisible(!figure_->isRiderMasked());
}

void Role::removeAllBuff() {
    // The member is emptied before destroy(), so nothing that runs during it can reach the old
    // holder.
    if (buffs_) std::exchange(buffs_, nullptr)->destroy();
}

void Role::say(int textId) {
    if (!bubble_) {
        bubble_ = make<BubbleRo>();
        bubble_->setParent(this);
    }
    // Set for each text, as the height can change between two of them, for example by a mount. A
    // box of 120 and a standHeight_ of 40 put the bubble at 160 plus the offset.
    bubble_->setPosition({0, getLocalBoundingBox().height + standHeight_ + BattleDefine::NPC_CHAT_OFFSET_Y});
    bubble_->setVisible(true);
    bubble_->updateContent(lang(textId));
}

}
