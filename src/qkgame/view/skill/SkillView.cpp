/*
 * Plays the effects of skills and the reactions of their targets, both looked up by `effect_type`
 * in one table. playSkill() applies the player's settings, then playEffect() asks the filter for a
 * place, takes an effect from the pool or builds one, and starts it. When it ends, its callback
 * returns it to the pool and the place to the filter. playHurtSkill() is a separate entry that
 * only runs the reactions.
 */
#include "qkgame/view/skill/SkillView.h"

#include "config/SkillRow.h"
#include "core/managers/AudioEngineManager.h"
#include "core/scene/MainScene.h"
#include "modules/settings/Settings.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"
#include "qkgame/view/skill/SkillEffectFilterUtil.h"
#include "qkgame/view/skill/SkillEffectUtil.h"
#include "qkgame/view/skill/SkillHurts.h"
#include "qkgame/view/skill/effects/FemaleSkillEffects.h"
#include "qkgame/view/skill/effects/IceSkyEffect.h"
#include "qkgame/view/skill/effects/MaleSkillEffects.h"
#include "qkgame/view/skill/effects/SpecialSkillEffects.h"

namespace {

// Gives all effect classes the same function type, so that the table can hold plain pointers to
// their constructors' wrappers.
template <class Effect> Ref<SkillEffect> build(SkillView& view, const SkillRow& skill) {
    return make<Effect>(view, skill);
}

// The effects of an `effect_type`, and the reaction of its targets; null: none.
struct SkillEffectType {
    // Type 0 has a row although it has no effect of its own: skills without a row are ignored
    // entirely, whereas type 0 still gets target effects, sound and plainHit().
    int type;
    Ref<SkillEffect> (*make)(SkillView&, const SkillRow&);
    SkillHurts::Reaction hurt;
    bool canBeHidden = true;
};
constexpr SkillEffectType skillEffectTypes[] = {
    {0, nullptr, SkillHurts::plainHit},
    {1, build<SkillEffect_1>, SkillHurts::skillHit},  // a man's stroke
    {2, build<SkillEffect_2>, SkillHurts::skillHit},  // a man's cracks in the ground
    {4, build<SkillEffect_4>, SkillHurts::skillHit},  // a woman's slash
    {5, build<SkillEffect_5>, SkillHurts::skillHit},  // a woman's fan of lights
    {6, build<SkillEffect_6>, SkillHurts::skillHit},  // a woman's flying lights
    {7, build<SkillEffect_7>, nullptr},               // the rain of ice
    {8, build<SkillEffect_8>, SkillHurts::petHit, false},
    {9, build<SkillEffect_9>, SkillHurts::magicWeaponHit},
    {13, build<SkillEffect_13>, SkillHurts::skillHit},  // a man's ring of lights
    {16, build<SkillEffect_16>, nullptr, false},        // a trap
};

const SkillEffectType* findType(int type) { return findIn(skillEffectTypes, type, &SkillEffectType::type); }

// Players use these so often that their effects are kept for the next time.
constexpr std::array pooledSkills{2, 3, 4, 7, 8, 9};
// Counted for each skill id, not for the whole pool.
constexpr std::size_t poolCapacity = 3;

}

SkillView::SkillView() : shake_(make<SkillTP_Shake>(static_cast<Layer&>(mainScene().newSceneLayer()))) {}

// Effects keep a reference to this view, so those still playing have to be cleared before it goes.
SkillView::~SkillView() { clearPool(); }

// The layers must be set before a skill plays, as target effects use the back layer without a
// check.
void SkillView::setNode(engine::Node* backLayer, engine::Node* frontLayer) {
    back_ = backLayer;
    front_ = frontLayer;
}

// A type that isn't in the table counts as one that can be hidden.
bool SkillView::checkCanShield(int effectType) { return !findType(effectType) || findType(effectType)->canBeHidden; }

static float atTheFeet(const ActorSo&) { return 0; }

void SkillView::playSkill(int skillId, ActorSo& caster, const std::vector<ActorId>& targets, std::optional<Vec2> aim) {
    const SkillRow* skill = conf::skill().find(skillId);
    if (!skill || !findType(skill->effect_type)) return;
    bool own = caster.isMainPlayerType();
    // Applies to every caster but the main player, monsters included, and skips the target effects
    // as well. Types 8 and 16 are played even so.
    if (!own && Settings::isOn(SETTINGS_ID_MASK_EFFECT) && checkCanShield(skill->effect_type)) return;

    if (skill->effect_type != 0) playEffect(*skill, {caster, targets, aim});
    // The effect at mid-height wins if a skill has both; they are never shown together.
    if (skill->target_effect_mid) playTargetEffect(targets, skill->target_effect_mid, SkillEffectUtil::hitHeight);
    else if (skill->target_effect_foot) playTargetEffect(targets, skill->target_effect_foot, atTheFeet);
    // A missing sound and "0" both mean silence.
    if (own && skill->audio_attack.value_or("0") != "0") audioEngineManager().playEffect(*skill->audio_attack);
}

void SkillView::playEffect(const SkillRow& skill, const SkillCast& cast) {
    bool ofOtherPlayer = cast.caster.isPlayerType() && !cast.caster.isMainPlayerType();
    // Leaves only this method when the limit is reached, so playSkill() goes on to show the
    // effects on the targets.
    if (ofOtherPlayer && !SkillEffectFilterUtil::checkShowEffect(cast.caster, skill.id)) return;
    Ref<SkillEffect> effect = allocSkillFromPool(skill);
    // Has to come before play(), which may call back at once: the callback erases the effect from
    // this list, and one added afterwards would stay in it for good.
    playing_.push_back(effect);
    // Captures a plain reference, as a counted one would make the effect own itself through its
    // callback. playing_ keeps it alive instead.
    effect->play(cast, [this, &effect = *effect, skillId = skill.id, ofOtherPlayer] {
        freeSkillToPool(skillId, effect);
        if (ofOtherPlayer) SkillEffectFilterUtil::removeOneEffectCount(skillId);
    });
}

void SkillView::playTargetEffect(const std::vector<ActorId>& targets, int effectId, float (*heightOn)(const ActorSo&)) {
    for (ActorId id : targets) {
        const ActorSo* target = SkillEffectUtil::findActor(id);
        if (!target || !target->getRo()) continue;
        EffectAnimationRo::playOnce(effectId, *back_, target->getPosition() + Vec2{0, heightOn(*target)});
    }
}

void SkillView::playHurtSkill(int skillId, ActorId attackerId, const std::vector<SkillResult>& targets) {
    const SkillRow* skill = conf::skill().find(skillId);
    const SkillEffectType* type = skill ? findType(skill->effect_type) : nullptr;
    // A counted reference, so that the attacker outlasts the loop even if a reaction takes him off
    // the scene.
    Ref<ActorSo> attacker = SkillEffectUtil::findActor(attackerId);
    if (!type || !type->hurt || !attacker) return;
    for (const SkillResult& result : targets) {
        if (ActorSo* target = SkillEffectUtil::findActor(result.targetId)) type->hurt(*attacker, *target, result);
    }
}

void SkillView::shakeScreen(int times, float timePerShake, int range1, int range2, Call<void()> onEnd) {
    shake_->play(times, timePerShake, range1, range2, std::move(onEnd));
}

Ref<SkillEffect> SkillView::allocSkillFromPool(const SkillRow& skill) {
    // `make` is null for type 0, which playSkill() keeps away from here.
    if (idleCount(skill.id) == 0) return findType(skill.effect_type)->make(*this, skill);
    Ref<SkillEffect> effect = idle_[skill.id].back();
    idle_[skill.id].pop_back();
    return effect;
}

void SkillView::freeSkillToPool(int skillId, SkillEffect& effect) {
    // With three idle effects of this skill, a fourth is cleared instead of kept, and so are
    // effects of skills outside the list.
    if (contains(pooledSkills, skillId) && idle_[skillId].size() < poolCapacity) {
        effect.reset();
        idle_[skillId].push_back(&effect);
    } else {
        effect.clear();
    }
    // Comes last, because for a cleared effect this list may hold the last reference.
    std::erase(playing_, Ref<SkillEffect>(&effect));
}

void SkillView::clearPool() {
    // The list is emptied before the loop, so nothing that clear() sets off can change it while it
    // is being walked.
    for (auto& effect : std::exchange(playing_, {})) effect->clear();
    idle_.clear();
    // Puts the world back in place and drops the shake's callback.
    shake_->stop();
}
