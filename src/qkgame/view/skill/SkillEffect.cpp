/*
 * Carries one use of a skill from play() to the callback that reports its end. play() clears the
 * clock and the part count and hands over to the derived start(); from then on the front node's
 * tick drives update(). The end comes when the last open part calls back, or through finish()
 * directly. Lights outlive reset(), so an effect can play again, while onClear() destroys them.
 */
#include "qkgame/view/skill/SkillEffect.h"

#include "config/SkillRow.h"
#include "qkgame/define/FightDefine.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"
#include "qkgame/view/skill/SkillView.h"

static constexpr int opacityOfOthers = 120;  // lights of other players, which could hide the main player's own fight

SkillLight::SkillLight(int effectId, engine::Node& parent, Vec2 position, float scale)
    : effect_(make<EffectAnimationRo>(effectId)), whenOver_([this] {
          setVisible(false);
          // Emptied before the call, so that the callback can start this light again without its
          // new `onEnd` being wiped afterwards.
          std::exchange(onEnd_, {})();
      }) {
    effect_->sprite().setPlaysWhileLoading(true);
    effect_->setParent(getNode());
    setParent(&parent);
    setPosition(position);
    setScale(scale);
    setVisible(false);
}

void SkillLight::playOnce(Call<void()> onEnd) {
    onEnd_ = std::move(onEnd);
    setVisible(true);
    effect_->playAnimation(BattleDefine::DIRECTION_UP, Loop::no, whenOver_);
}

void SkillLight::loop() {
    setVisible(true);
    effect_->playAnimation(BattleDefine::DIRECTION_UP, Loop::yes);
}

void SkillLight::stop() {
    setVisible(false);
    effect_->stopAnimation();
}

SkillEffect::SkillEffect(SkillView& view, const SkillRow& skill)
    : view_(view), skill_(skill), front_(make<TickingNode>()), back_(make<engine::Node>()), onOnePartEnd_([this] {
          if (--openParts_ == 0) finish();
      }) {
    front_->setName("skill" + std::to_string(skill.id));
    front_->onTick = [this](float seconds) {
        // The clock moves first, so update() sees a time that already includes this frame.
        clock_ += seconds;
        update(seconds);
    };
    front_->setUpdating(true);
}

void SkillEffect::onClear() {
    // Dropped first, so that an effect which is cleared midway doesn't report an end.
    onEnd_ = {};
    for (auto& light : lights_) light->destroy();
    front_->clear();
    back_->clear();
}

void SkillEffect::play(const SkillCast& cast, Call<void()> onEnd) {
    onEnd_ = std::move(onEnd);
    clock_ = 0;
    openParts_ = 0;
    bool ofOtherPlayer = cast.caster.isPlayerType() && !cast.caster.isMainPlayerType();
    // Set on each play, because a reused effect may have been dimmed for its previous caster.
    for (const Ref<engine::Node>& node : {Ref<engine::Node>(front_), back_})
        node->setOpacity(ofOtherPlayer ? opacityOfOthers : 255);
    start(cast);
}

void SkillEffect::reset() {
    for (auto& light : lights_) light->stop();
    front_->detach();
    back_->detach();
}

// Two calls make the count 2; the first end leaves 1, the second leaves 0 and finishes the effect.
// Open the next part before the previous one can end, or the count reaches 0 too early.
const Call<void()>& SkillEffect::partEndCallback() {
    ++openParts_;
    return onOnePartEnd_;
}

void SkillEffect::finish() { std::exchange(onEnd_, {})(); }

int effectOf(const SkillRow& skill, std::size_t entry) {
    // With two entries, 2 reads index 1 and 3 gives 0. `entry` must be at least 1.
    return skill.effect_list && entry <= skill.effect_list->size() ? (*skill.effect_list)[entry - 1] : 0;
}

engine::Node& addHolder(engine::Node& parent, Vec2 position, float rotation) {
    auto node = make<engine::Node>();
    node->setPosition(position);
    node->setRotation(rotation);
    parent.addNode(node);
    return *node;
}

SkillLight& SkillEffect::addLight(std::size_t entry, engine::Node& parent, Vec2 position, float scale) {
    // The vector holds references to separate objects, so the returned light stays valid when more
    // are added.
    return *lights_.emplace_back(make<SkillLight>(effectOf(skill_, entry), parent, position, scale));
}

void SkillEffect::showFront(Vec2 position, int z) {
    front_->setPosition(position);
    view_.frontLayer().addNode(front_, z);
}

void SkillEffect::showBack(Vec2 position) {
    back_->setPosition(position);
    view_.backLayer().addNode(back_);
}

Vec2 SkillEffect::raisedPositionOf(const ActorSo& caster) {
    return caster.getPosition() + Vec2{0, caster.getMountStandHeight()};
}

void SkillEffect::shake(SkillConsts::Shake shake) {
    view_.shakeScreen(shake.times, BattleDefine::TIME_PER_SHAKE, shake.range1, shake.range2);
}
