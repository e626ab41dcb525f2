#include "platform/zr/FrameAnimationSprite.h"

namespace zr {

constexpr int standingAction = 1;           // every model has this action
constexpr std::uint8_t glowStrength = 150;  // 0 to 255; lower than full, so that white light doesn't hide the picture

void FrameAnimationSprite::switchTo(Ref<FrameAnimationSet> set, int index) {
    switchTo(set ? set->getAnimationData(index) : nullptr);
    // Set last, because the other switchTo() clears it.
    set_ = std::move(set);
}

void FrameAnimationSprite::switchTo(Ref<FrameAnimationData> data) {
    set_ = nullptr;
    stopAnimation();
    played_ = 0;
    data_ = std::move(data);
    if (!data_) return;
    data_->getLoader()->load();
    setUpdating(!show(data_->getFrame(0)));  // until the picture is loaded
}

void FrameAnimationSprite::standInFor(const FrameAnimationSprite& other) {
    standIn_ = other.standIn_;
    if (other.picture_.frame())
        standIn_ = std::make_shared<StandIn>(other.picture_, other.getContentSize(), other.toParent());
}

void FrameAnimationSprite::playAnimationInSet(int index, Loop repeat, Call<void()> onEnd) {
    Ref<FrameAnimationData> next = set_ ? set_->getAnimationData(index) : nullptr;
    // A loop without data falls back to the standing action if nothing is visible, and keeps the
    // last digit: index 37 becomes 17.
    if (!next && repeat == Loop::yes && set_ && !picture_.frame())
        next = set_->getAnimationData(standingAction * 10 + index % 10);
    data_ = std::move(next);
    playAnimation(repeat, std::move(onEnd));
}

void FrameAnimationSprite::playAnimation(Loop repeat, Call<void()> onEnd) {
    repeat_ = repeat;
    onEnd_ = std::move(onEnd);
    played_ = 0;
    paused_ = false;
    playing_ = true;
    if (restore_) before_ = picture_;
    // Needed without data, too: the next update() then ends a single play and calls onEnd, so that
    // never happens inside this call.
    setUpdating(true);
    if (!data_) {
        standIn_ = nullptr;  // there is nothing to wait for
        return;
    }
    data_->getLoader()->load();
    show(data_->getFrame(0));
}

void FrameAnimationSprite::stopAnimation() {
    playing_ = false;
    onEnd_ = {};
    setUpdating(false);
}

void FrameAnimationSprite::update(float seconds) {
    if (paused_ && playing_) return;
    bool loaded = !data_ || data_->getLoader()->getLoadStatus() == LoadState::loaded;
    if (!loaded) {
        data_->getLoader()->load();
        if (!playing_ || !playsWhileLoading_) return;
        advance(seconds);
        if (played_ < 1) return;
        end();
        // end() has switched updates off. onEnd may have cleared the sprite, which then must not
        // be updated again.
        setUpdating(!dead());  // the final picture may still have to load
        return;
    }
    if (!playing_) {
        if (data_) showProgress();
        setUpdating(false);
        return;
    }
    bool empty = !data_ || !data_->getFrame(0);
    if (empty) {
        // An empty loop would never end, so it stops without calling onEnd; a single play ends as
        // usual.
        if (repeat_ == Loop::yes) stopAnimation();
        else end();
        return;
    }
    advance(seconds);
    showProgress();
    if (played_ >= 1) end();
}

void FrameAnimationSprite::advance(float seconds) {
    float duration = duration_ > 0 ? duration_ : data_->getDurationTime();
    played_ += duration > 0 ? seconds / duration : 1;
    // A loop keeps the fraction, 1.2 becoming 0.2, while a single play stays at 1. With no
    // duration, a single play ends at once and a loop stands still.
    played_ = repeat_ == Loop::yes ? played_ - std::floor(played_) : std::min(played_, 1.0f);
}

bool FrameAnimationSprite::showProgress() {
    int count = data_->getFrameCount();
    // With 8 frames, 0.25 gives frame 2; 1 would give 8, so it is held at 7.
    return show(data_->getFrame(std::min(int(played_ * float(count)), count - 1)));
}

void FrameAnimationSprite::setProgress(float share) {
    played_ = std::clamp(share, 0.0f, 1.0f);
    if (data_ && !showProgress()) setUpdating(true);
}

void FrameAnimationSprite::end() {
    if (restore_) show(before_.frame());
    before_.clear();
    // Taken out first, as stopAnimation() drops it, and called last, so that a play it starts
    // isn't stopped here.
    Call<void()> onEnd = std::move(onEnd_);
    stopAnimation();
    onEnd();  // may start the next play
}

// Returns whether the frame is now visible. If not, the old picture stays, and callers keep
// updating to try again.
bool FrameAnimationSprite::show(const engine::Frame& frame) {
    if (!frame) return false;
    if (frame == picture_.frame()) return true;
    if (frame.sheet->state() != LoadState::loaded) return false;
    standIn_ = nullptr;
    picture_.show(frame, 0);
    if (Size size = frame.size(); size != getContentSize()) setContentSize(size);
    return true;
}

void FrameAnimationSprite::draw(engine::Renderer& renderer, const engine::Paint& paint) {
    if (standIn_) {
        Transform there = paint.to * toParent().inverse() * standIn_->toParent;
        return standIn_->picture.draw(renderer, {there, paint.color, paint.look}, standIn_->size);
    }
    const engine::Look* look = paint.look;
    if (!look || look->effect != engine::Effect::highlight || !look->program.empty()) {
        picture_.draw(renderer, paint, getContentSize());
        return;
    }
    static const engine::Look added{.blend = engine::Blend::add};
    Color light = paint.color * Color{255, 255, 255, glowStrength};
    // Highlighting draws twice: first the plain picture with only the paint's alpha, then the
    // tinted light added on top.
    picture_.draw(renderer, {paint.to, {255, 255, 255, paint.color.a}, nullptr}, getContentSize());
    picture_.draw(renderer, {paint.to, light, &added}, getContentSize());
}

void FrameAnimationSprite::clearAnimations() {
    stopAnimation();
    set_ = nullptr;
    data_ = nullptr;
    before_.clear();
    standIn_ = nullptr;
    picture_.clear();
    setContentSize({});
}

void FrameAnimationSprite::onClear() {
    clearAnimations();
    Node::onClear();
}

}
