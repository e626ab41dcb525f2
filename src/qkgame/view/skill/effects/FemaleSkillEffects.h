#pragma once
// "Entry" means one of the skill's `effect_list`.

#include "qkgame/view/skill/SkillTemplates.h"

class SpriteRo;

// A slash ahead of the caster. If she is the main player and doesn't rush after it, images of her follow it.
class SkillEffect_4 : public SkillEffect {
public:
    SkillEffect_4(SkillView& view, const SkillRow& skill);
    void reset() override;

private:
    void start(const SkillCast& cast) override;
    void addGhosts(ActorSo& caster, float angle);

    engine::Node &slashHolder_, &ghostHolder_;
    SkillLight& slash_;
    std::vector<Ref<SpriteRo>> ghosts_;
};

// A fan of nine lights ahead of the caster (entry 1), and three lines that follow it (entry 2).
class SkillEffect_5 : public SkillEffect {
public:
    SkillEffect_5(SkillView& view, const SkillRow& skill);
    void reset() override;

private:
    void start(const SkillCast& cast) override;
    void update(float seconds) override;

    engine::Node& holder_;
    std::vector<SkillLight*> fan_;
    SkillTP_TriTeam wave_;
};

// Eight lights that fly out all around the caster, leave trails, stay a moment and come back.
class SkillEffect_6 : public SkillEffect {
public:
    SkillEffect_6(SkillView& view, const SkillRow& skill);

private:
    struct Flyer {
        Vec2 to;
        SkillLight* light;
        // The trails stand still: each shows the light's first picture.
        SkillLight* trails[SkillConsts::FEMALE_SKILL4_DEFINE::SHADOW_NUM];
    };
    void start(const SkillCast& cast) override;
    void update(float seconds) override;
    void placeAt(float share);  // `share`: the part of the way out that the lights have flown, 0 to 1

    std::vector<Flyer> flyers_;
    WeakRef<ActorSo> caster_;
};
