#pragma once
// A node that plays frame animations. If the files aren't loaded yet, it starts later, and keeps its last picture until
// then.
// `onEnd` is called once, after an animation that doesn't repeat. Another animation or a stop cancels it. If there is
// nothing to show, it is called in the next frame. If a repeated animation doesn't exist, the last picture stays; if
// there is no picture yet, the figure is shown standing.

#include "platform/base/Loop.h"
#include "platform/engine/Picture.h"
#include "platform/zr/FrameAnimations.h"

namespace zr {

class FrameAnimationSprite : public engine::Node {
public:
    FrameAnimationSprite() { setAnchorPoint(0.5f, 0.5f); }

    void switchTo(Ref<FrameAnimationSet> set, int index);  // shows its first picture
    void switchTo(Ref<FrameAnimationData> data);

    // Until its own first picture is loaded, it shows what the other sprite shows now, in the same place.
    void standInFor(const FrameAnimationSprite& other);

    void playAnimationInSet(int index, Loop repeat, Call<void()> onEnd = {});
    void playAnimation(Loop repeat, Call<void()> onEnd = {});
    void stopAnimation();  // leaves the picture
    void pauseAnimation() { paused_ = true; }
    void resumeAnimation() { paused_ = false; }
    bool isPlaying() const { return playing_; }
    const Call<void()>& getOnEnd() const { return onEnd_; }
    // After an animation that doesn't repeat, the picture from before it is shown again.
    void setRestoreOriginalFrame(bool on) { restore_ = on; }

    void setDuration(float seconds) { duration_ = seconds; }  // of one play; 0: the animation's own
    // Playback continues and ends even while pictures are still loading.
    void setPlaysWhileLoading(bool on) { playsWhileLoading_ = on; }
    float getProgress() const { return played_; }  // 0 to 1
    void setProgress(float share);

    void setFlipX(bool flip) { picture_.flipX = flip; }
    bool isFlipX() const { return picture_.flipX; }
    // With Effect::highlight, the node's colour is added as light: black doesn't change the picture.
    void setEffect(engine::Effect effect) { look().effect = effect; }

    const Ref<FrameAnimationData>& getFrameAnimationData() const { return data_; }
    const engine::Picture& picture() const { return standIn_ ? standIn_->picture : picture_; }
    void clearAnimations();  // removes the picture, too

protected:
    void draw(engine::Renderer&, const engine::Paint&) override;
    void update(float seconds) override;
    void onClear() override;

private:
    bool show(const engine::Frame&);  // false: the picture isn't loaded yet
    void advance(float seconds);
    bool showProgress();
    void end();

    struct StandIn {
        engine::Picture picture;
        Size size;
        Transform toParent;
    };
    std::shared_ptr<const StandIn> standIn_;  // null once the own picture shows
    Ref<FrameAnimationSet> set_;
    Ref<FrameAnimationData> data_;
    engine::Picture picture_;
    engine::Picture before_;  // the picture from before this animation, restored after it
    Call<void()> onEnd_;
    float played_ = 0;  // 0 to 1, not seconds, so that a new duration takes effect at once
    float duration_ = 0;
    Loop repeat_ = Loop::no;
    bool playing_ = false, paused_ = false, restore_ = false, playsWhileLoading_ = false;
};

}
