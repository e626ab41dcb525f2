#pragma once
// The effects of one use of a skill. Each `effect_type` of the table skill has its own class. Most can play
// again after reset(). An effect has a node in front of the scene's objects and one behind them.

#include "protocol/Ids.h"
#include "qkgame/view/render/EffectAnimationRo.h"
#include "qkgame/view/skill/SkillConsts.h"

class ActorSo;
class SkillView;
struct SkillRow;

// A node that calls back each frame while it is on the scene.
class TickingNode : public engine::Node {
public:
    Call<void(float seconds)> onTick;
    using Node::setUpdating;

protected:
    void update(float seconds) override { onTick(seconds); }
};

// One effect of a skill. It is placed, scaled and turned by its foot point, and hidden while it doesn't play.
class SkillLight : public BaseRo {
public:
    SkillLight(int effectId, engine::Node& parent, Vec2 position = {}, float scale = 1);

    void playOnce(Call<void()> onEnd = {});
    void loop();
    void stop();
    EffectAnimationRo& effect() const { return *effect_; }

private:
    Ref<EffectAnimationRo> effect_;
    Call<void()> onEnd_, whenOver_;
};

// An entry of the skill's `effect_list`, counted from 1; 0 if the list is too short.
int effectOf(const SkillRow& skill, std::size_t entry);

// An empty node, to place and turn several things together.
engine::Node& addHolder(engine::Node& parent, Vec2 position = {}, float rotation = 0);

struct SkillCast {
    ActorSo& caster;
    const std::vector<ActorId>& targets;
    std::optional<Vec2> aim;
};

class SkillEffect : public Counted {
public:
    SkillEffect(SkillView& view, const SkillRow& skill);

    // `onEnd` is called once, immediately if there is nothing to show
    void play(const SkillCast& cast, Call<void()> onEnd);
    virtual void reset();  // leaves the scene

protected:
    virtual void start(const SkillCast& cast) = 0;
    virtual void update(float /*seconds*/) {}  // each frame after showFront()
    void onClear() override;

    // ---- building
    engine::Node& front() const { return *front_; }
    engine::Node& back() const { return *back_; }
    SkillLight& addLight(std::size_t entry, engine::Node& parent, Vec2 position = {}, float scale = 1);

    // ---- playing
    void showFront(Vec2 position, int z = 0);
    void showBack(Vec2 position);
    static Vec2 raisedPositionOf(const ActorSo& caster);  // raised by the mount
    void shake(SkillConsts::Shake shake);
    float clock() const { return clock_; }  // seconds since the play began
    // A callback for the end of one part. The effect ends when all these callbacks have been called.
    const Call<void()>& partEndCallback();
    void finish();

    SkillView& view_;
    const SkillRow& skill_;

private:
    Ref<TickingNode> front_;
    Ref<engine::Node> back_;
    std::vector<Ref<SkillLight>> lights_;
    Call<void()> onEnd_, onOnePartEnd_;
    int openParts_ = 0;
    float clock_ = 0;
};
