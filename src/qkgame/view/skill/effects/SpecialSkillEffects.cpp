/*
 * Plays a pet's thrown light, beams from a magic weapon, and a trap that waits and then bursts.
 * The first two create their lights in start(), since their number or direction depends on the
 * cast; the trap has both of its lights from the beginning. The pet's light ends by distance, the
 * beams by part callbacks, and the trap by callback or with its caster.
 */
#include "qkgame/view/skill/effects/SpecialSkillEffects.h"

#include "config/SkillRow.h"
#include "core/base/Stage.h"
#include "core/utils/Random.h"
#include "qkgame/model/vo/CompanionVo.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"
#include "qkgame/view/scene/scene_objects/companions/ExtKungSo.h"
#include "qkgame/view/scene/scene_objects/companions/PetSo.h"
#include "qkgame/view/skill/SkillEffectUtil.h"

// ---- the pet's light

void SkillEffect_8::start(const SkillCast& cast) {
    const ActorSo* target = cast.targets.empty() ? nullptr : SkillEffectUtil::findActor(cast.targets.front());
    if (!target) return finish();
    Vec2 aim = target->getPosition() + Vec2{0, SkillEffectUtil::hitHeight(*target)};
    auto* pet = dynamic_cast<PetSo*>(&cast.caster);
    // This comes before the checks on the owner, so other players' pets attack too, though they
    // throw no light.
    if (pet) pet->doFollowAttack(skill_.id, aim);
    const ActorSo* owner = pet ? SkillEffectUtil::findActor(pet->getVo().getOwnId()) : nullptr;

    from_ = cast.caster.getPosition();
    float distance = (aim - from_).length();
    // A distance of 0 gives no direction, and the next line would divide by it.
    if (!owner || !owner->isMainPlayerType() || distance == 0) return finish();
    way_ = (aim - from_) / distance;
    // The light flies one screen width past its target: 300 away on a stage 1000 wide makes 1300.
    length_ = distance + stage().width();
    Vec2 lifted{0, SkillConsts::PET_SKILL_DEFINE::EFFECT_WHOLE_OFFSET_Y};
    addLight(1, addHolder(front(), lifted, SkillEffectUtil::point2PointAngle(from_, aim))).playOnce();
    showFront(from_);
}

void SkillEffect_8::update(float) {
    float flown = clock() * BattleDefine::PET_SKILL_FLY_SPEED;
    if (flown >= length_) return finish();
    front().setPosition(from_ + way_ * flown);
}

// ---- the magic weapon's beams

void SkillEffect_9::start(const SkillCast& cast) {
    auto* player = dynamic_cast<PlayerSo*>(&cast.caster);
    const ExtKungSo* weapon = player ? player->getExtKungSo() : nullptr;
    Vec2 from = weapon ? weapon->getPosition() : cast.caster.getPosition() + cast.caster.getLocalHitPosition();
    bool chained = dice().between(1, 10) <= 5;

    // This callback stands for the loop itself. It keeps the effect open while beams are added,
    // and ends it when no target was found.
    Call<void()> allMade = partEndCallback();
    // With the front at the origin, scene positions serve directly as places of the lights.
    showFront({});
    for (ActorId id : cast.targets) {
        const ActorSo* target = SkillEffectUtil::findActor(id);
        if (!target) continue;
        Vec2 to = target->getPosition() + target->getLocalHitPosition();
        addBeam(from, to);
        addLight(2, front(), to).playOnce();
        if (chained) from = to;
    }
    allMade();
}

void SkillEffect_9::addBeam(Vec2 from, Vec2 to) {
    SkillLight& beam = addLight(1, front(), (from + to) / 2);
    beam.effect().setOffset({});
    beam.getNode()->setRotation(SkillEffectUtil::point2PointAngle(from, to));
    // The picture's height is known only after loading. A beam of 300 with a picture 100 high is
    // scaled by 3; without a height it keeps its scale.
    beam.effect().addLoadedCallback([&beam, length = (to - from).length()] {
        float painted = beam.effect().getBoundingBox().value_or(Rect{}).height;
        if (painted > 0) beam.getNode()->setScaleY(length / painted);
    });
    beam.playOnce(partEndCallback());
}

// ---- the trap

SkillEffect_16::SkillEffect_16(SkillView& view, const SkillRow& skill)
    : SkillEffect(view, skill), casting_(addLight(1, back())), hit_(addLight(2, back())) {}

void SkillEffect_16::start(const SkillCast& cast) {
    caster_ = &cast.caster;
    casting_.loop();
    showBack(cast.aim.value_or(cast.caster.getPosition()));
    showFront({});
}

void SkillEffect_16::update(float) {
    // The casting light marks the phase. Once it has stopped, the hit plays to its end, even if
    // the caster dies.
    if (!casting_.isVisible()) return;
    if (!caster_ || caster_->getVo().getHp() <= 0) return finish();
    if (clock() < SkillEffectUtil::secondsToBurst(skill_)) return;
    casting_.stop();
    hit_.playOnce(partEndCallback());
}
