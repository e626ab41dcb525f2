#pragma once
// The rage skill. The screen darkens, the skill's name flashes up, and ice bursts from the caster. Then icicles fall
// all over the screen, and large blocks three times.

#include "qkgame/view/skill/SkillEffect.h"

class SkillEffect_7 : public SkillEffect {
public:
    SkillEffect_7(SkillView& view, const SkillRow& skill);
    void reset() override;  // never call it: the effect can't be played again

private:
    struct Step {
        float time;
        Call<void()> run;
    };
    void start(const SkillCast& cast) override;
    void update(float seconds) override;
    void onClear() override;

    void showTitle();
    void showIcicles();
    void dropBigIce(const SkillConsts::ICE_SKY_DEFINE::BigIceFall& fall);

    Ref<engine::Node> screen_;  // covers the whole screen, but not open windows
    std::vector<Step> steps_;
    std::size_t next_ = 0;
};
