/*
 * Runs the effects of one use of a skill and removes them when the last part has ended. show()
 * starts the recipe for the row's effect type, which adds lights, waves and timers. Parts that the
 * skill has to wait for take a callback from partEndCallback(), which raises unendedParts_;
 * calling it lowers the count again, and at 0 the skill clears itself. lights_ and waves_ own the
 * parts until then, so recipes may keep references to them.
 */
#include "qkgame/earlier/actors/Skill.h"

#include "config/SkillRow.h"
#include "platform/engine/Action.h"
#include "qkgame/earlier/actors/Role.h"
#include "qkgame/earlier/actors/SkillRecipes.h"
#include "qkgame/earlier/actors/StageScene.h"
#include "qkgame/view/skill/SkillEffectUtil.h"

namespace earlier {

// row_ is looked up with logic_.id, so logic_ must stay declared before row_ in the class.
Skill::Skill(SkillLogic logic)
    : logic_(std::move(logic)), row_(conf::skill().find(logic_.id)), back_(make<engine::Node>()), partEnded_([this] {
          if (--unendedParts_ == 0) clear();
      }) {
    setName("skill" + std::to_string(logic_.id));
    back_->setName(getName());
    if (!row_) warnOnce("skill" + std::to_string(logic_.id) + "配置不存在");
}

void Skill::onClear() {
    for (Ref<SkillLight>& light : std::exchange(lights_, {})) light->destroy();
    waves_.clear();
    // The back node and the screen node hang in other layers and would not go away with this node.
    back_->clear();
    if (overScreen_) overScreen_->clear();
    Node::onClear();
}

void Skill::show() {
    // Taken before the recipe runs, so a part that ends at once cannot bring the count to 0 while
    // others are still being added. A recipe with two lights counts to 3.
    Call<void()> allMade = partEndCallback();
    if (row_ && logic_.master) SkillRecipes::run(row_->effect_type, *this);
    runAction(engine::call(allMade));  // a skill without effects ends in the next frame
}

void Skill::update(float seconds) {
    clock_ += seconds;
    // All waves share one clock; a wave added later would join at its current time, not at 0.
    for (auto& wave : waves_) wave->update(clock_);
}

void Skill::showSkillTargetEffect(engine::Node& layer) const {
    if (!row_) return;
    for (const Role* target : logic_.targets) {
        Vec2 body = target->getPosition() + Vec2{0, target->getHurtPosition()};
        if (row_->target_effect_mid) EffectAnimationRo::playOnce(row_->target_effect_mid, layer, body);
        if (row_->target_effect_foot)
            EffectAnimationRo::playOnce(row_->target_effect_foot, layer, target->getPosition());
    }
}

SkillLight& Skill::light(std::size_t number, engine::Node& parent, Vec2 position, float scale) {
    // The vector holds Refs, so the returned reference stays valid when lights_ grows.
    return *lights_.emplace_back(make<SkillLight>(effectId(number), parent, position, scale));
}

SkillTP_TriTeam& Skill::wave(const SkillTP_TriTeam::Plan& plan, engine::Node& parent) {
    waves_.push_back(std::make_unique<SkillTP_TriTeam>(plan, parent));
    setUpdating(true);
    after(waves_.back()->getTotalTime(), {});
    return *waves_.back();
}

void Skill::after(float seconds, Call<void()> run) {
    // The end callback is taken now, which keeps the skill alive during the delay. run() comes
    // before ended(), so that parts started in run() are counted before this one is given back.
    runAction(engine::sequence(engine::delay(seconds), engine::call([run, ended = partEndCallback()] {
        run();
        ended();
    })));
}

const Call<void()>& Skill::partEndCallback() {
    // Each callback taken must be called exactly once: one call too few and the skill stays, one
    // too many and it ends early.
    ++unendedParts_;
    return partEnded_;
}

void Skill::place(float raisedBack) {
    setPosition(feet() + Vec2{0, standHeight()});
    back_->setPosition(feet() + Vec2{0, raisedBack});
}

void Skill::shake(SkillConsts::Shake shake) const {
    // Later steps of a recipe call this too, when the caster may be gone. The screen shakes only
    // for the main player's own skills.
    const Role* master = logic_.master.get();
    StageScene* scene = master ? master->getScene() : nullptr;
    if (scene && master->isMainPlayerType()) scene->shake(shake.times, shake.range1, shake.range2);
}

// These getters use the caster without a check, so call them while the recipe is being set up, not
// from an after() callback.
Vec2 Skill::feet() const { return logic_.master->getPosition(); }
float Skill::standHeight() const { return logic_.master->getStandHeight(); }
float Skill::bodyHeight() const { return logic_.master->getLocalBoundingBox().height; }
Role* Skill::target() const { return logic_.master->getTarget(); }
float Skill::facingAngle() const { return SkillEffectUtil::directionAngle(logic_.master->getDirection()); }

float Skill::aimAngle() const {
    return target() ? SkillEffectUtil::point2PointAngle(feet(), target()->getPosition()) : facingAngle();
}

}
