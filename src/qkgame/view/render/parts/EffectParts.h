#pragma once

#include "qkgame/view/render/EffectAnimationRo.h"
#include "qkgame/view/render/SwitchRo.h"

#include <array>

// For NPCs, exits, drops and things to gather whose whole figure is one looping effect.
class EffectBodyRo : public EffectAnimationRo {
public:
    explicit EffectBodyRo(int effectId, Call<void()> onLoaded = {});
};

// The light of a player's blade, one for each of his five attacks.
class KnifeLightRo : public SwitchRo {
public:
    explicit KnifeLightRo(int sex);
    bool alwaysShown = false;  // even while the lights of others are hidden

    void setKnifeLightScale(float scale);  // the scale of the weapon
    // `dir`: one of eight directions. If no light is shown, `onEnd` is called at once.
    void playKnifeLightAnimationWithAction(int action, int dir, Call<void()> onEnd = {});
    void playKnifeLightAnimation(int index, int dir, Call<void()> onEnd = {});
    void stopKnifeLight();
    bool checkIsNeedShow() const;

protected:
    void onClear() override;

private:
    EffectAnimationRo* light(int index) const { return static_cast<EffectAnimationRo*>(getChildRo(index)); }

    Call<void()> onEnd_;     // also called if the light is cut short
    Call<void()> whenOver_;  // made once, so that an attack takes no new memory
};

struct NeikungMotion {
    float degreesPerSecond = 80;
    float glowHalfTime = 1;  // seconds to light up, and again to fade
    Color glowColor{255, 255, 0};
};
// The main player's inner art: three lights that circle around him, and glow now and then.
class NeikungRo : public BaseRo {
public:
    explicit NeikungRo(int figureId, const NeikungMotion& motion = {});

    void setParentNodes(engine::Node* front, engine::Node* back);
    void setMountOffset(float height) { mountOffset_ = height; }
    void update(float seconds);
    void setVisible(bool visible) override;
    EffectAnimationRo& light(int index) const { return *effects_[std::size_t(index)]; }  // 0 to 2

protected:
    void onClear() override;

private:
    void updateOrbit(float seconds);
    void updateGlow(float seconds);
    void glow(int effect, Color color);

    const NeikungMotion motion_;
    std::array<Ref<EffectAnimationRo>, 3> effects_;
    Ref<engine::Node> front_, back_;
    float turnTime_ = 0, radius_, radiusStep_, mountOffset_ = 0, glowTime_ = 0;
};

// The main player's sword spirit: it appears again after each pause.
class RomoRo : public EffectAnimationRo {
public:
    RomoRo(int effectId, float pauseSeconds, Call<void()> onLoaded = {});

    void update(float seconds);
    bool notFlip() const override { return true; }
    bool isVisible() const override { return visible_; }
    void setVisible(bool visible) override;  // hides it at once, but shows it only at its next turn

private:
    void appear();

    const float pause_;
    std::optional<float> paused_;  // seconds since it disappeared; none while it plays
    bool visible_ = true;
    Call<void()> whenOver_;
};
