/*
 * Runs a timetable over the whole screen: the constructor fills steps_, and update() runs each
 * step when clock() reaches its time. The covers and the title go into screen_, which lies in the
 * UI effect layer, while the ice goes into front(), placed at the caster. The last step calls
 * finish().
 */
#include "qkgame/view/skill/effects/IceSkyEffect.h"

#include "config/SkillRow.h"
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "core/ui/InSight.h"
#include "core/utils/Random.h"
#include "qkgame/view/skill/SkillEffectUtil.h"

namespace IceSky = SkillConsts::ICE_SKY_DEFINE;

// The covers and the title are siblings in screen_, so these values keep the flash above the
// darkness and the title above the flash.
static constexpr int iceZ = 9996, darkZ = 9997, flashZ = 9998, titleZ = 9999;

SkillEffect_7::SkillEffect_7(SkillView& view, const SkillRow& skill)
    : SkillEffect(view, skill), screen_(make<engine::Node>()) {
    screen_->setName("iceSky");
    SkillLight& explosion = addLight(2, front(), {}, IceSky::EXPLOSION_EFFECT_SCALE);
    // Keep the steps in order of time: update() looks only at the next one, so a late step would
    // hold up those behind it.
    steps_ = {
        {0, [this] { SkillEffectUtil::coverWindow(*screen_, IceSky::DARK_COLOR, darkZ, IceSky::TRUN_DARK_OVER_TIME); }},
        {IceSky::SHOW_TITLE_TIME, [this] { showTitle(); }},
        {IceSky::EXPLOSION_PLAY_TIME,
         [this, &explosion] {
        explosion.playOnce();
        shake(IceSky::EXPLOSION_SHAKE);
    }},
        {IceSky::ICE_PITON_SHOW_TIME, [this] { showIcicles(); }}};
    for (const IceSky::BigIceFall& fall : IceSky::BIG_ICE_FALLS) {
        steps_.push_back({fall.time, [this, &fall] { dropBigIce(fall); }});
    }
    steps_.push_back({IceSky::END_TIME, [this] { finish(); }});
    for (std::size_t entry : {1u, 3u, 4u}) addLight(entry, front());  // never shown: they only load their files early
}

// screen_ lies outside front() and back(), so it has to be cleared separately.
void SkillEffect_7::onClear() {
    screen_->clear();
    SkillEffect::onClear();
}

// Nothing sets next_ back to 0. In a second cast no step would run, not even the one that calls
// finish().
void SkillEffect_7::reset() { fail("Skill IceSky can't use skill pool"); }

void SkillEffect_7::start(const SkillCast& cast) {
    mainScene().uiEffectLayer().addNode(screen_, darkZ);
    playOutsideWindows(*screen_);
    showFront(raisedPositionOf(cast.caster), iceZ);
}

void SkillEffect_7::update(float) {
    // At most one step runs per frame, so steps that fall due together follow in successive
    // frames.
    if (next_ < steps_.size() && steps_[next_].time <= clock()) steps_[next_++].run();
}

void SkillEffect_7::showTitle() {
    Vec2 place{stage().width() * IceSky::TITLE_EFFECT_POS_X, stage().height() * IceSky::TITLE_EFFECT_POS_Y};
    SkillLight& title = addLight(1, *screen_, place, IceSky::TITLE_EFFECT_SCALE);
    title.getNode()->setZOrder(titleZ);
    title.playOnce();
    SkillEffectUtil::addSkillName(*title.getNode(), skill_.name);
    SkillEffectUtil::coverWindow(*screen_, IceSky::LIGHT_COLOR, flashZ, IceSky::LIGHT_LAST_TIME);
    shake(IceSky::TITLE_SHAKE);
}

void SkillEffect_7::showIcicles() {
    // Places are relative to the caster: a length of 1000 gives -500 to 500.
    auto randomWithin = [](float length) { return float(dice().between(0, int(length))) - length / 2; };
    for (int i = 0; i < IceSky::ICE_PITON_NUM; ++i) {
        addLight(3, front(), {randomWithin(stage().width()), randomWithin(stage().height())}, IceSky::ICE_PITON_SCALE)
            .playOnce();
    }
}

void SkillEffect_7::dropBigIce(const IceSky::BigIceFall& fall) {
    for (int i = 0; i < IceSky::BIG_ICE_NUM; ++i) {
        addLight(4, front(), fall.places[i], IceSky::BIG_ICE_SCALE_LIST[i]).playOnce();
    }
    shake(fall.shake);
}
