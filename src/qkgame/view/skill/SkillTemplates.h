#pragma once

#include "qkgame/view/skill/SkillEffect.h"

class Layer;

// Moves the world, but not the windows. Each shake goes out to a random point, over to the opposite one and back.
class SkillTP_Shake : public Counted {
public:
    explicit SkillTP_Shake(Layer& world);
    void play(int count, float timePerPhase, int range1, int range2, Call<void()> onEnd);
    void stop();

protected:
    void onClear() override;

private:
    void update(float seconds);

    WeakRef<Layer> world_;
    Ref<TickingNode> ticker_;
    std::vector<Vec2> points_;
    Call<void()> onEnd_;
    float secondsPerPhase_ = 0, clock_ = 0;
    bool isPlaying_ = false;
};

// Lines of equal lights. Each line starts after its own delay.
class SkillTP_TriTeam {
public:
    struct Plan {
        int effectId;
        std::span<const SkillConsts::WavePoint> points;
        std::span<const float> lineDelays;
        float scale = 1;
        std::optional<float> lastTime;  // seconds in which the lights loop and fade out; none: each plays once
    };
    SkillTP_TriTeam(const Plan& plan, engine::Node& parent);

    void setEffectRotation(float angle);
    void update(float clock);  // seconds since the skill began
    void reset();
    float getTotalTime() const { return totalTime_; }

private:
    struct Member {
        Ref<SkillLight> light;
        float delay;
        bool started = false;
    };
    std::vector<Member> members_;
    std::optional<float> lightSeconds_;
    float totalTime_ = 0;
};
