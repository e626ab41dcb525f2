#pragma once
// Pictures that code makes, and animations as members of the display tree.

#include "core/ui/Image.h"
#include "platform/engine/Skeleton.h"
#include "platform/zr/FrameAnimationSprite.h"

namespace Event {
// On the sprite, when a picture file has come in.
struct TextureLoadEnd {
    std::string textureUrl;
};
// On a skeletal animation, for each step of it.
struct PlayFrame {
    double time;
    int frame;
};
struct PlayEnd {
    double time;
    int frame;
};
}

// A picture that takes children and touches like any Control.
class Sprite : public WithPicture<Control> {
public:
    using WithPicture::WithPicture;
    std::string_view uiType() const override { return "Sprite"; }

    // The file comes in by itself; `onLoaded` is called once it is there, and later than this call.
    static Ref<Sprite> create(std::string name, const std::string& path = {},
                              int priority = ResourceLoader::PRIORITY_UI, Call<void()> onLoaded = {});
    // With `sync` it is there when this call returns, and `onLoaded` is not called.
    static Ref<Sprite> create(std::string name, const std::string& path, bool sync,
                              int priority = ResourceLoader::PRIORITY_UI, Call<void()> onLoaded = {});
    static Ref<Sprite> createWithSpriteFrame(std::string name, const engine::Frame& frame);
    static Ref<Sprite> createWithSpriteFrameName(std::string_view frame, std::string name = {});
    static Ref<Sprite> createWithTexture(std::string name, Ref<engine::Texture> texture, std::optional<Rect> part = {});
    Ref<Sprite> clone() const;

    // At a point of its own space; none outside of it, and while it loads. The first call reads the file again.
    std::optional<Color> getPixelRGBA(float x, float y);

protected:
    void textureShown() override;
};

// Plays the pictures of a model or an effect, about its middle.
class FrameAnimation : public Control {
public:
    static constexpr engine::LoadState NOT_LOAD = engine::LoadState::none, LOADING = engine::LoadState::loading,
                                       LOADED = engine::LoadState::loaded;

    FrameAnimation(std::string name, Ref<zr::FrameAnimationData> data);
    // Frames `first` to `last` of packed sprite files, shared with all who ask for the same id and frames.
    static Ref<FrameAnimation> new_csprite(std::string name, const zr::Paths& files, int id, int first, int last,
                                           float delayPerUnit = 0.1f, int priority = ResourceLoader::PRIORITY_ROLE);
    std::string_view uiType() const override { return "FrameAnimation"; }

    virtual void playAnimation(bool loop = false, Call<void()> onEnd = {});
    virtual void stopAnimation() { sprite_->stopAnimation(); }
    void setRestoreOriginalFrame(bool on) { sprite_->setRestoreOriginalFrame(on); }
    void releaseResource();  // the cache forgets what new_csprite() asked it for

    zr::FrameAnimationData& getAnimationData() const { return *data_; }
    zr::FrameAnimationSprite& sprite() const { return *sprite_; }
    int getTotalFrame() const { return data_->getFrameCount(); }
    std::vector<std::string> getFrameNameList() const { return data_->getFrameNames(); }
    float getDelayPerUnit() const { return data_->getDelayPerUnit(); }
    void setDelayPerUnit(float seconds) { data_->setDelayPerUnit(seconds); }
    float getTotalTime() const { return data_->getDurationTime(); }
    void setTotalTime(float seconds) { data_->setDurationTime(seconds); }
    void resetTotalTime() { data_->setDelayPerUnit(delay_); }

    void setTouchBox(Size size);  // is touched there from now on, and its parent hears nothing
    Rect getTouchBox() const override;
    Rect getBoundingBox() const override;                           // around the picture that shows
    Rect getDisplayBox() const { return data_->getBoundingBox(); }  // around all of them, from their middle

protected:
    void switchTo(Ref<zr::FrameAnimationData> data);  // another animation, and its first picture
    void onClear() override;

private:
    Ref<zr::FrameAnimationData> data_;
    Ref<zr::FrameAnimationSprite> sprite_;
    float delay_ = 0;
    std::optional<std::array<int, 3>> cached_;  // id, first and last frame
    std::optional<Size> touchSize_;
};

// A figure on bones, from "ui/x.json" and the atlas beside it.
class Spine : public Control {
public:
    Spine(std::string name, const std::string& dataFile, const std::string& atlasFile = {});
    std::string_view uiType() const override { return "Spine"; }

    void setAnimation(int track, const std::string& animation, bool loop);
    void addAnimation(int track, const std::string& animation, bool loop, float delay = 0);
    void setSkin(const std::string& skin);
    void setFlipX(bool on) { setScaleX(on ? -1 : 1); }
    engine::Skeleton::State* getStates() const { return skeleton_->getState(); }  // of track 0; null: none plays
    bool isComplete() const;
    void openEventListener() { setUpdating(tells_ = true); }  // PlayFrame and PlayEnd, from now on
    void closeEventListener() { setUpdating(tells_ = false); }

protected:
    void update(float seconds) override;

private:
    Ref<engine::Skeleton> skeleton_;
    double lastTime_ = 0;
    int frame_ = 0;
    bool tells_ = false, loop_ = false, playEnd_ = false;
};
