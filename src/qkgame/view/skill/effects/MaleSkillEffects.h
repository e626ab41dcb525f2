#pragma once
// "Entry" means one of the skill's `effect_list`.

#include "qkgame/view/skill/SkillTemplates.h"

// A stroke thrown at the target: one light along the ground (entry 1) and one through the air (entry 2).
class SkillEffect_1 : public SkillEffect {
public:
    SkillEffect_1(SkillView& view, const SkillRow& skill);

private:
    void start(const SkillCast& cast) override;

    engine::Node &groundHolder_, &airHolder_;
    SkillLight &ground_, &air_;
};

// Four rows of lights that break out of the ground ahead of the caster (entry 1), and the traces they leave (entry 2).
class SkillEffect_2 : public SkillEffect {
public:
    SkillEffect_2(SkillView& view, const SkillRow& skill);
    void reset() override;

private:
    void start(const SkillCast& cast) override;
    void update(float seconds) override;

    engine::Node &frontHolder_, &backHolder_;
    SkillTP_TriTeam frontWave_, backWave_;
};

// A ring of eight lights on the ground (entry 1), and a burst in its middle (entry 2).
class SkillEffect_13 : public SkillEffect {
public:
    SkillEffect_13(SkillView& view, const SkillRow& skill);

private:
    void start(const SkillCast& cast) override;

    SkillLight& middle_;
    std::vector<SkillLight*> ring_;
};
