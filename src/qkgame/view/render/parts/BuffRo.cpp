/*
 * Turns a buff's table row into effects on the actor. addBuffEffect() plays the opening effect,
 * whose end starts the loop, or starts the loop at once if there is no opening. Effects at the
 * feet hang from a second render object, `back_`, with its own z-order, so parent, visibility and
 * position must be passed on to it as well.
 */
#include "qkgame/view/render/parts/BuffRo.h"

#include "config/BuffRow.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/define/StateConsts.h"
#include "qkgame/view/flyText/FlyTextUtil.h"
#include "qkgame/view/render/parts/HeadLabels.h"

BuffRo::BuffRo() : back_(make<BaseRo>()) {
    getNode()->setZOrder(RenderObjectConsts::ZOrders::Buff);
    back_->getNode()->setZOrder(RenderObjectConsts::ZOrders::BuffBack);
}

void BuffRo::onClear() {
    shown_.clear();
    back_->destroy();
    BaseRo::onClear();
}

void BuffRo::setParent(engine::Node* parent) {
    BaseRo::setParent(parent);
    back_->setParent(parent);
}

void BuffRo::setVisible(bool visible) {
    BaseRo::setVisible(visible);
    back_->setVisible(visible);
}

void BuffRo::place() {
    BaseRo::place();
    // The height is left out here, so that effects at the feet do not rise with the actor.
    back_->setPosition(getPosition() + getOffset());
}

bool BuffRo::addBuffEffect(int buffId) {
    const BuffRow* buff = conf::buff_data().find(buffId);
    if (!buff) return false;
    // The opening is placed on the body whatever `eff_align` says; only the loop follows the row.
    // A row with neither effect leaves no entry in `shown_`.
    if (buff->eff_first) {
        show(buffId, buff->eff_first, onBody).playAnimation(BattleDefine::DIRECTION_UP, Loop::no, [this, buff] {
            shown_.erase(buff->id);
            startLoop(*buff);
        });
    } else {
        startLoop(*buff);
    }
    addBuffSpecialEffect(*buff);
    return true;
}

void BuffRo::startLoop(const BuffRow& buff) {
    if (buff.eff) show(buff.id, buff.eff, buff.eff_align).playAnimation(BattleDefine::DIRECTION_UP, Loop::yes);
}

EffectAnimationRo& BuffRo::show(int buffId, int effectId, int align) {
    auto effect = make<EffectAnimationRo>(effectId);
    effect->setParent(align == atFeet ? back_->getNode() : getNode());
    effect->setPosition(getPosWithAlign(align));
    // One entry for each buff id, so the loop can take the place of the opening. The alignment is
    // stored for rePosAllEffect().
    shown_[buffId] = {effect, align};
    return *effect;
}

void BuffRo::addBuffSpecialEffect(const BuffRow& buff) {
    // With BUFF_SHOW_ICON the name flies for the main player only; with other values it flies for
    // any actor, except with BUFF_SHOW_NEVER. Without a parent there is no position to start from.
    bool flies = buff.show == BUFF_SHOW_ICON ? getOwner().isMainPlayerType() : buff.show != BUFF_SHOW_NEVER;
    if (flies && getParent()) FlyTextUtil::createBuffFlyText(mappingBuffId(buff.id), getParent()->getPosition());
    if (buff.fid == BattleDefine::BUFF_TYPE_DIZZY) getOwner().doDizzy();
}

void BuffRo::removeBuffEffect(int buffId) {
    shown_.erase(buffId);
    const BuffRow* buff = conf::buff_data().find(buffId);
    if (buff && buff->fid == BattleDefine::BUFF_TYPE_DIZZY) getOwner().stopDizzy();
}

// For example, 1203 gives 1201, and an id that is not listed comes back unchanged.
int BuffRo::mappingBuffId(int buffId) {
    switch (buffId) {
    case 1102: return 1101;
    case 1202:
    case 1203: return 1201;
    case 1302:
    case 1303: return 1301;
    default: return buffId;
    }
}

Vec2 BuffRo::getPosWithAlign(int align) const {
    using namespace BattleDefine;
    // Half the actor's height: a box 120 high gives y = 60.
    if (align == onBody) return {0, getOwner().getLocalBoundingBox().height / 2};
    if (align != overHead) return {};
    // Between the actor's head and name. On a mount, buffs are raised by `lift` pixels more than the name.
    float head = HeadLabels::HERO_HP_OFFSET_Y + HERO_NAME_OFFSET_Y - HeadLabels::HERO_RIDE_OFFSET_Y + 30;
    float lift = getOwner().getIsRideUp() ? StateConsts::BuffOffsetY_RideUp - StateConsts::TitleOffsetY_RideUp : 0;
    return {0, head - lift};
}

void BuffRo::rePosAllEffect() {
    for (auto& [buffId, shown] : shown_) shown.effect->setPosition(getPosWithAlign(shown.align));
}
