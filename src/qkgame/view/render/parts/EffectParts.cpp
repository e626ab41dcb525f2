/*
 * Effects that drive themselves once they are attached or updated. The blade lights are numbered
 * children, and one attack shows one of them and reports its end through `onEnd_`. The inner art
 * and the sword spirit have no clock of their own: their update() must be called with the seconds
 * that have passed. The three lights of the inner art move between a node in front of the player
 * and one behind him.
 */
#include "qkgame/view/render/parts/EffectParts.h"

#include "core/base/Shader.h"
#include "modules/settings/Settings.h"
#include "protocol/LoginProtocol.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/define/StateConsts.h"

#include <numbers>

EffectBodyRo::EffectBodyRo(int effectId, Call<void()> onLoaded) : EffectAnimationRo(effectId, std::move(onLoaded)) {
    getNode()->setZOrder(RenderObjectConsts::ZOrders::Body);
    playAnimation(BattleDefine::DIRECTION_UP, Loop::yes);
}

// ---- the light of the blade

KnifeLightRo::KnifeLightRo(int sex) : whenOver_([this] { stopKnifeLight(); }) {
    getNode()->setZOrder(RenderObjectConsts::ZOrders::KnifeLight);
    int index = 0;
    for (int effectId : sex == SEX_MAN ? RenderObjectConsts::MaleKnifeLight : RenderObjectConsts::FemaleKnifeLight) {
        auto effect = make<EffectAnimationRo>(effectId);
        effect->setReservedForRemove(true);
        // Numbers follow the table from 1 without gaps. The loops over light() rely on that, as
        // they stop at the first number without a child.
        setChildRo(++index, effect);
    }
    setKnifeLightScale(1);
}

void KnifeLightRo::onClear() {
    // Whoever waits for the light's end is told even if the object is cleared first.
    std::exchange(onEnd_, {})();
    SwitchRo::onClear();
}

void KnifeLightRo::setKnifeLightScale(float scale) {
    for (int index = 1; light(index); ++index) light(index)->setScale(scale * BattleDefine::KNIFE_LIGHT_SCALE);
}

void KnifeLightRo::playKnifeLightAnimationWithAction(int action, int dir, Call<void()> onEnd) {
    int index = placeIn(StateConsts::AtkActions, action);
    playKnifeLightAnimation(index, dir, std::move(onEnd));
}

void KnifeLightRo::playKnifeLightAnimation(int index, int dir, Call<void()> onEnd) {
    // A light that may not be shown must not hold up the attack, so its end is reported at once
    // and a light already playing is left alone.
    if (!light(index) || !checkIsNeedShow()) return onEnd();
    // Must come before the new `onEnd` is stored, or stopping the old light would report the new
    // one as over.
    stopKnifeLight();
    onEnd_ = std::move(onEnd);
    switchTo(index);
    light(index)->setTotalTime(getOwner().getCurActionTotalTime());
    light(index)->playAnimation(dir, Loop::no, whenOver_);
}

void KnifeLightRo::stopKnifeLight() {
    for (int index = 1; light(index); ++index) light(index)->stopAnimation();
    switchTo(0);
    // Emptied before the call, so it runs once, and a callback that starts another light does not
    // lose its own `onEnd_`.
    std::exchange(onEnd_, {})();
}

bool KnifeLightRo::checkIsNeedShow() const {
    // Comes first, so a change of figure hides the light even with `alwaysShown`.
    if (getOwner().getIsChangingFigure()) return false;
    return alwaysShown || getOwner().isMainPlayerType() || !Settings::isOn(SETTINGS_ID_MASK_EFFECT);
}

// ---- the inner art

namespace Aura {
constexpr int effectOfFigure = 50;                                     // the figure's id plus this is the effect's id
constexpr float RadiusMin = 70, RadiusMax = 80, RadiusOffset = 0.05f;  // pixels; the offset is per frame
constexpr float flatness = 0.5f;
constexpr float GlowInterval = 10, GlowCounts = 3;
}

NeikungRo::NeikungRo(int figureId, const NeikungMotion& motion)
    : motion_(motion), radius_(Aura::RadiusMin), radiusStep_(Aura::RadiusOffset) {
    for (auto& effect : effects_) {
        // Figure 12 has effect 62. The sum is made in 64 bits because overflow of an int is
        // undefined.
        effect = make<EffectAnimationRo>(int(std::int64_t(figureId) + Aura::effectOfFigure));
        effect->setReservedForRemove(true);
    }
}

void NeikungRo::onClear() {
    for (auto& effect : effects_) effect->destroy();
    front_ = back_ = nullptr;
    BaseRo::onClear();
}

// The lights have no parent until this is called. They all start in front, and updateOrbit() sorts
// them.
void NeikungRo::setParentNodes(engine::Node* front, engine::Node* back) {
    front_ = front;
    back_ = back;
    for (auto& effect : effects_) {
        effect->setParent(front, RenderObjectConsts::ZOrders::Neikung);
        effect->playAnimation(BattleDefine::DIRECTION_UP, Loop::yes);
    }
}

void NeikungRo::setVisible(bool visible) {
    BaseRo::setVisible(visible);
    // The lights hang from the front and back nodes, not from this object's node, so hiding that
    // node would not hide them.
    for (auto& effect : effects_) effect->setVisible(visible);
}

void NeikungRo::update(float seconds) {
    updateOrbit(seconds);
    updateGlow(seconds);
}

void NeikungRo::updateOrbit(float seconds) {
    // Starts again after each full turn, 4.5 seconds at 80 degrees per second, so the float stays
    // small and exact.
    turnTime_ = std::fmod(turnTime_ + seconds, 360 / motion_.degreesPerSecond);
    radius_ += radiusStep_;
    // The step turns round at either limit, and the clamp puts the radius back on it, so the next
    // step leads inward. From 70 to 80 takes about 200 updates, whatever their length.
    if (radius_ > Aura::RadiusMax || radius_ < Aura::RadiusMin) radiusStep_ = -radiusStep_;
    radius_ = std::clamp(radius_, Aura::RadiusMin, Aura::RadiusMax);

    Vec2 centre = getOffset() + Vec2{0, getHeight() + mountOffset_};
    float degrees = -motion_.degreesPerSecond * turnTime_;
    for (auto& effect : effects_) {
        float angle = degrees * std::numbers::pi_v<float> / 180;
        // The circle is pressed flat: at a radius of 70, a light straight above the centre is 35
        // pixels up. The upper half counts as behind the player.
        effect->setPosition(centre + Vec2{std::cos(angle), std::sin(angle) * Aura::flatness} * radius_);
        engine::Node* side = std::sin(angle) > 0 ? back_.get() : front_.get();
        if (effect->getParent() != side) effect->setParent(side);
        degrees += 360.0f / float(effects_.size());
    }
}

void NeikungRo::updateGlow(float seconds) {
    glowTime_ += seconds;
    // With a half time of 1, second 10.5 gives 0.5 and level 127, second 11 full light and second
    // 12 none. Above 6, after three flashes, the wait begins again.
    float halves = (glowTime_ - Aura::GlowInterval) / motion_.glowHalfTime;
    if (halves <= 0) return;
    if (halves > Aura::GlowCounts * 2) {
        glowTime_ = 0;
        return glow(Shader::SHADER_EFFECT_TYPE_NONE, Color::WHITE);
    }
    auto level = std::uint8_t(255 * (1 - std::abs(1 - std::fmod(halves, 2.0f))));
    glow(Shader::SHADER_EFFECT_TYPE_HIGHLIGHT, motion_.glowColor * Color{level, level, level});
}

void NeikungRo::glow(int effect, Color color) {
    for (auto& light : effects_) {
        light->setEffect(effect);
        light->getNode()->setColor(color);
    }
}

// ---- the sword spirit

RomoRo::RomoRo(int effectId, float pauseSeconds, Call<void()> onLoaded)
    : EffectAnimationRo(effectId, std::move(onLoaded)), pause_(pauseSeconds), whenOver_([this] {
          // Without a pause the next turn starts at once; otherwise update() counts from 0 until
          // the pause is over.
          if (pause_ <= 0) return appear();
          getNode()->setVisible(false);
          paused_ = 0;
      }) {
    getNode()->setZOrder(RenderObjectConsts::ZOrders::Romo);
    appear();
}

void RomoRo::appear() {
    paused_.reset();
    getNode()->setVisible(visible_);
    playAnimation(BattleDefine::DIRECTION_UP, Loop::no, whenOver_);
}

void RomoRo::update(float seconds) {
    if (!paused_) return;
    *paused_ += seconds;
    if (*paused_ >= pause_) appear();
}

void RomoRo::setVisible(bool visible) {
    // The wish is kept apart from the node's state, because the node is also hidden during a
    // pause. The animation is not stopped, so the turns go on unseen.
    visible_ = visible;
    if (!visible) getNode()->setVisible(false);
}
