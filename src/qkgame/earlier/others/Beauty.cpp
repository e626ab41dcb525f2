/*
 * Builds a figure for the escorted lady from her record, lets it float up and down, and keeps it
 * near the hero. A repeating timer calls follow, which copies the hero's visibility, then either
 * moves her closer or hands over to blink when she is too far behind. While isBlinking_ is set,
 * follow leaves her opacity to the running fade.
 */
#include "qkgame/earlier/others/Beauty.h"

#include "core/utils/Math.h"
#include "platform/engine/Action.h"

namespace earlier {

static constexpr int ladysMount = 10002;  // independent of her escort's mount
static constexpr float secondsUpAndDown = 4, floatHeight = 10;

Beauty::Beauty(Hero& master)
    : Role(BattleDefine::OBJ_TYPE_BEAUTY, make<BeautyVo>(master.getVo(), master.getVo().getConvoyLevel(), ladysMount)),
      escort_(&master) {}

void Beauty::init() {
    Role::init();
    const auto& record = static_cast<const BeautyVo&>(getVo());
    int ownMount = record.getRideStandModelId();
    figure().ride = BattleDefine::ROLE_RIDE_STATE_STAND;
    figure().wear(Figure::body, record.getBeautyBodyModelId());
    // A model id of 0 means she has no mount of her own, so the replacement is worn.
    figure().wear(Figure::horseStand, ownMount ? ownMount : record.getReplaceStandModelId());
    setPosition(record.getPosition());
    playStand();
    // One full sine turn ends where it began, so the repeat has no jump: a quarter turn gives
    // height 10, three quarters give -10.
    runAction(
        engine::repeatForever(engine::progress(secondsUpAndDown, 0, 2 * std::numbers::pi_v<float>, [this](float turn) {
        jumpHeight_ = floatHeight * std::sin(turn);
        updateHeight();
    })));

    title_.create(*this, *this, getObjType());
    if (record.getBeautyNameImg().empty()) title_->updateName(record.getBeautyName());
    else title_->updateBeautyNameBgImg(record.getBeautyNameImg());
    addTimer([this] { follow(); }, BattleDefine::BEAUTY_TICK_TIME);
}

void Beauty::follow() {
    if (!escort_) return;
    setVisible(!escort_->figure().isRiderMasked());
    Vec2 escort = escort_->getPosition();
    float distance = Math::distance(getPosition(), escort);
    // Without the flag, a lady still too far away would restart her blink at each tick.
    if (distance >= BattleDefine::BEAUTY_BLINK_DISTANCE && !isBlinking_) return blink();
    if (distance > BattleDefine::BEAUTY_TRIGGER_FOLLOW_DISTANCE)
        setPosition(Math::getDistantPoint2(escort, getPosition(), BattleDefine::BEAUTY_FOLLOW_STOP_DISTANCE));
    updateZOrder();
    if (!isBlinking_) updateAlpha();
}

void Beauty::blink() {
    isBlinking_ = true;
    setPosition(escort_->getPosition() + Vec2{float(dice().between(-100, 100)), float(dice().between(-100, 100))});
    setOpacity(0);
    runAction(engine::sequence(engine::fadeIn(BattleDefine::BEAUTY_BLINK_FADE_TIME),
                               engine::call([this] { isBlinking_ = false; })));
}

}
