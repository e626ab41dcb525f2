#pragma once
// An effect of the table "effect" in the world. It has one animation, or one for each drawn direction. An unknown
// effect draws nothing, but still reports its end.

#include "platform/base/Loop.h"
#include "qkgame/view/render/AnimationRo.h"

struct EffectRow;

class EffectAnimationRo : public AnimationRo {
public:
    // `onLoaded` is called at once if the pictures are loaded already; `onDownload` when the real effect has replaced
    // its placeholder.
    explicit EffectAnimationRo(int effectId, Call<void()> onLoaded = {}, Call<void()> onDownload = {});

    // Plays once, and then destroys itself.
    static Ref<EffectAnimationRo> playOnce(int effectId, engine::Node& parent, Vec2 position = {}, int z = 0);

    // `dir` is one of all eight. Directions to the left show the pictures for the right: the caller mirrors them with
    // setAnimationFlip().
    void playAnimation(int dir, Loop repeat, Call<void()> onEnd = {});
    void playOnceAndGo(int dir, Call<void()> onEnd = {});  // the effect destroys itself at its end
    void addLoadedCallback(Call<void()> run);              // `run` is called once; immediately if the effect is loaded

    float getTotalTime() const;                  // in seconds; known before the pictures are loaded
    std::optional<Rect> getBoundingBox() const;  // around all that it draws, relative to its middle; none until loaded

    void setReservedForRemove(bool reserved) override;

protected:
    void onClear() override;

private:
    struct Play {
        int dir = 0;
        Loop repeat = Loop::no;
    };
    void build();
    void showRealEffect();
    void start(Call<void()> onEnd);
    Vec2 ownScale() const;

    const int realId_;
    const EffectRow* row_ = nullptr;
    Ref<zr::FrameAnimationSet> set_;    // the animations of an effect with five directions
    Ref<zr::FrameAnimationData> data_;  // the animation of an effect with only one
    Call<void()> onLoaded_, onDownload_;
    Play now_;
};
