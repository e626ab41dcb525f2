/*
 * Plays a stroke, rows of lights with their traces, and a ring with a burst. Each effect splits
 * its lights between back(), behind the scene's objects, and front(), before them, and start()
 * shows both halves at the caster. The stroke and the ring end through part callbacks, while the
 * waves are moved by update(), which calls finish() itself.
 */
#include "qkgame/view/skill/effects/MaleSkillEffects.h"

#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"
#include "qkgame/view/skill/SkillEffectUtil.h"

namespace Stroke = SkillConsts::MALE_SKILL2_DEFINE;
namespace Waves = SkillConsts::MALE_SKILL3_DEFINE;
namespace Ring = SkillConsts::MALE_SKILL4_NEW_DEFINE;

// ---- the stroke

SkillEffect_1::SkillEffect_1(SkillView& view, const SkillRow& skill)
    : SkillEffect(view, skill), groundHolder_(addHolder(back(), Stroke::WHOLE_OFFSET_1)),
      airHolder_(addHolder(front(), Stroke::WHOLE_OFFSET_2)),
      ground_(addLight(1, groundHolder_, Stroke::OFFSET_1, Stroke::EFFECT_1_SCALE)),
      air_(addLight(2, airHolder_, Stroke::OFFSET_2, Stroke::EFFECT_2_SCALE)) {}

void SkillEffect_1::start(const SkillCast& cast) {
    float angle = SkillEffectUtil::aimAngle(cast.caster);
    groundHolder_.setRotation(angle);
    airHolder_.setRotation(angle);
    // The turned ground light is mirrored when the stroke points left. The light in the air is
    // only turned.
    ground_.setAnimationFlip(SkillEffectUtil::pointsLeft(angle));
    ground_.playOnce(partEndCallback());
    air_.playOnce(partEndCallback());
    showBack(cast.caster.getPosition());
    showFront(raisedPositionOf(cast.caster));
}

// ---- the waves

SkillEffect_2::SkillEffect_2(SkillView& view, const SkillRow& skill)
    : SkillEffect(view, skill), frontHolder_(addHolder(front(), {0, Waves::WHOLE_OFFSET_Y_1})),
      backHolder_(addHolder(back(), {0, Waves::WHOLE_OFFSET_Y_2})),
      frontWave_(
          {effectOf(skill, 1), Waves::TRI_TEAM_POS_LIST, Waves::EFFECT_1_LINE_DELAY_LIST, Waves::TRI_EFFECT_SCALE},
          frontHolder_),
      backWave_({effectOf(skill, 2), Waves::TRI_TEAM_POS_LIST, Waves::EFFECT_2_LINE_DELAY_LIST, Waves::TRI_EFFECT_SCALE,
                 Waves::EFFECT_2_LAST_TIME},
                backHolder_) {}

void SkillEffect_2::start(const SkillCast& cast) {
    float angle = SkillEffectUtil::aimAngle(cast.caster);
    // Set all four angles at each start, as a reused effect still has those of its last cast.
    frontHolder_.setRotation(angle);
    backHolder_.setRotation(angle);
    frontWave_.setEffectRotation(-angle);  // the rows turn to the target, but their lights stay upright
    backWave_.setEffectRotation(-angle);
    showBack(cast.caster.getPosition());
    showFront(raisedPositionOf(cast.caster));
    if (cast.caster.isMainPlayerType()) shake(SkillConsts::SKILL_3_SHAKE);
}

void SkillEffect_2::update(float) {
    frontWave_.update(clock());
    backWave_.update(clock());
    // Both waves read the same clock, and the longer one decides: totals of 1.2 and 1.5 seconds
    // would end the effect at 1.5.
    if (clock() >= std::max(frontWave_.getTotalTime(), backWave_.getTotalTime())) finish();
}

void SkillEffect_2::reset() {
    frontWave_.reset();
    backWave_.reset();
    SkillEffect::reset();
}

// ---- the ring

SkillEffect_13::SkillEffect_13(SkillView& view, const SkillRow& skill)
    : SkillEffect(view, skill), middle_(addLight(2, front(), {}, Ring::MIDDLE_EFFECT_SCALE)) {
    // The scale is on the parent of the whole ring, so it changes the ring's outline and not just
    // the single lights.
    back().setScaleY(Ring::BACK_EFFECT_SCALE_Y);
    engine::Node& ring = addHolder(back(), {}, SkillEffectUtil::directionAngle(BattleDefine::DIRECTION_RIGHT_DOWN));
    for (int i = 0; i < Ring::BACK_EFFECT_NUM; ++i) {
        // Divided by the number of lights, not by one less as for an open fan: over a full turn of
        // 360 degrees, eight lights stand 45 apart and the last at 315, clear of the first.
        engine::Node& spoke = addHolder(ring, {}, Ring::MAX_ANGLE / Ring::BACK_EFFECT_NUM * float(i));
        ring_.push_back(&addLight(1, spoke, {0, Ring::INNER_OFFSET_Y}, Ring::BACK_EFFECT_SCALE));
    }
}

void SkillEffect_13::start(const SkillCast& cast) {
    // The caster may be gone when the burst ends, so the callback holds only a weak reference. The
    // burst has no part callback; the lights of the ring decide how long the effect lasts.
    middle_.playOnce([caster = WeakRef(&cast.caster)] {
        if (caster && caster->getRo()) caster->getRo()->playTempEffect(Ring::END_EFFECT_ID)->setReservedForRemove(true);
    });
    for (SkillLight* light : ring_) light->playOnce(partEndCallback());
    showBack(raisedPositionOf(cast.caster));
    showFront(raisedPositionOf(cast.caster));
    if (cast.caster.isMainPlayerType()) shake(SkillConsts::SKILL_4_SHAKE);
}
