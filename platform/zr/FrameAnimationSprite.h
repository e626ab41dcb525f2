#pragma once
// A node that plays frame animations. It may play before its files are in, and starts when they are; until then the
// picture from before stays, as it does where an image had to make room and comes again. `onEnd` comes once, after a
// play that doesn't repeat, and never when another play or a stop took its place; where there is nothing to show it
// comes with the next frame. A repeated animation that doesn't exist leaves the last picture, or shows the figure
// standing.

#include "platform/engine/Picture.h"
#include "platform/zr/FrameAnimations.h"

namespace zr {

class FrameAnimationSprite : public engine::Node {
public:
    FrameAnimationSprite() { setAnchorPoint(0.5f, 0.5f); }

    void switchTo(Ref<FrameAnimationSet> set, int index);  // shows its first picture
    void switchTo(Ref<FrameAnimationData> data);

    void playAnimationInSet(int index, bool repeat, Call<void()> onEnd = {});
    void playAnimation(bool repeat, Call<void()> onEnd = {});
    void stopAnimation();  // leaves the picture
    void pauseAnimation() { paused_ = true; }
    void resumeAnimation() { paused_ = false; }
    bool isPlaying() const { return playing_; }
    const Call<void()>& getOnEnd() const { return onEnd_; }
    void setRestoreOriginalFrame(bool on) { restore_ = on; }  // after each next play that doesn't repeat

    // What it plays lasts so long, whatever the shared data says; 0: as that says.
    void setDuration(float seconds) { duration_ = seconds; }
    // For the layers of one figure, whose files come in one by one: time passes, and a play ends, also without them.
    void setPlaysWhileLoading(bool on) { playsWhileLoading_ = on; }
    float getProgress() const { return played_; }  // 0 to 1
    void setProgress(float share);

    void setFlipX(bool flip) { picture_.flipX = flip; }
    bool isFlipX() const { return picture_.flipX; }
    // While it is highlighted, the node's colour is light that is added: black leaves the picture as it is.
    void setEffect(engine::Effect effect) { look().effect = effect; }

    const Ref<FrameAnimationData>& getFrameAnimationData() const { return data_; }
    const engine::Picture& picture() const { return picture_; }
    void clearAnimations();  // the picture goes, too

protected:
    void draw(engine::Renderer&, const engine::Paint&) override;
    void update(float seconds) override;
    void onClear() override;

private:
    bool show(const engine::Frame&);  // false: it isn't there yet
    void advance(float seconds);
    bool showProgress();
    void end();

    Ref<FrameAnimationSet> set_;
    Ref<FrameAnimationData> data_;
    engine::Picture picture_;
    engine::Picture before_;  // this play, to be restored
    Call<void()> onEnd_;
    float played_ = 0;  // 0 to 1, so that a new duration holds at once
    float duration_ = 0;
    bool playing_ = false, repeat_ = false, paused_ = false, restore_ = false, playsWhileLoading_ = false;
};

}  // namespace zr
