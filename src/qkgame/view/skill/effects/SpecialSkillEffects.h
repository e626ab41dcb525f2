#pragma once
// Don't reuse these effects after reset(). "Entry" means one of the skill's `effect_list`.

#include "qkgame/view/skill/SkillEffect.h"

// The pet attacks. The main player's pet also throws a light through its target and off the screen.
class SkillEffect_8 : public SkillEffect {
public:
    using SkillEffect::SkillEffect;

private:
    void start(const SkillCast& cast) override;
    void update(float seconds) override;

    Vec2 from_, way_;  // way_ is of length 1
    float length_ = 0;
};

// Beams (entry 1) from the magic weapon to each target, where they burst (entry 2). In half of the casts, each beam
// starts at the previous target instead.
class SkillEffect_9 : public SkillEffect {
public:
    using SkillEffect::SkillEffect;

private:
    void start(const SkillCast& cast) override;
    void addBeam(Vec2 from, Vec2 to);
};

// A light at the aim point while the skill is being cast (entry 1), and then its hit (entry 2), unless the
// caster has died.
class SkillEffect_16 : public SkillEffect {
public:
    SkillEffect_16(SkillView& view, const SkillRow& skill);

private:
    void start(const SkillCast& cast) override;
    void update(float seconds) override;

    SkillLight &casting_, &hit_;
    WeakRef<ActorSo> caster_;
};
