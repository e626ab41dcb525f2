#pragma once
// Pictures that code makes, and animations as members of the display tree.

#include "core/base/Control.h"
#include "core/managers/ResourceLoader.h"
#include "core/ui/Image.h"
#include "platform/zr/FrameAnimationSprite.h"

namespace engine { class Skeleton; }

namespace Event {
struct TextureLoadEnd { std::string textureUrl; };      // on the sprite, when a picture file has come in
struct PlayFrame { double time; int frame; };           // on a skeletal animation, for each step of it
struct PlayEnd { double time; int frame; };
}

class Sprite : public Image {
public:
    using Image::Image;
    std::string_view uiType() const override { return "Sprite"; }

    static Ref<Sprite> createWithSpriteFrameName(std::string_view frame, std::string name = {});
    // Comes in by itself; `onLoaded` is called once it is there, and later than this call.
    static Ref<Sprite> create(std::string name, const std::string& path, int priority = ResourceLoader::PRIORITY_UI, Call<void()> onLoaded = {});

    void setTextureAsync(const std::string& path) { setTexture(path); }
    const engine::Frame& getSpriteFrame() const { return picture_.frame(); }
    Ref<Sprite> clone() const;

protected:
    void textureShown() override { dispatch(Event::TextureLoadEnd{textureUrl()}); }
};

// Plays the pictures of a model or an effect. Its loader's states are engine::LoadState's.
class FrameAnimation : public Control {
public:
    FrameAnimation(std::string name, Ref<zr::FrameAnimationData> data);
    std::string_view uiType() const override { return "FrameAnimation"; }

    virtual void playAnimation(bool loop = false, Call<void()> onEnd = {}) { sprite_->playAnimation(loop, std::move(onEnd)); }
    virtual void stopAnimation() { sprite_->stopAnimation(); }
    zr::FrameAnimationData& getAnimationData() const { return *data_; }
    zr::FrameAnimationSprite& sprite() const { return *sprite_; }
    float getTotalTime() const { return data_->getDurationTime(); }
    void setTotalTime(float seconds) { data_->setDurationTime(seconds); }
    void resetTotalTime() { data_->setDelayPerUnit(delay_); }
    void setTouchBox(Size size);                        // may be touched from now on, without its parent hearing of it
    Rect getBoundingBox() const override;               // around the picture that shows

protected:
    void switchTo(Ref<zr::FrameAnimationData> data);    // another animation, and its first picture

private:
    Ref<zr::FrameAnimationData> data_;
    Ref<zr::FrameAnimationSprite> sprite_;
    float delay_ = 0;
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
    bool isComplete() const;
    void openEventListener() { openTimer(); }           // PlayFrame and PlayEnd, from now on
    void closeEventListener() { closeTimer(); }

protected:
    void update(float seconds) override;

private:
    Ref<engine::Skeleton> skeleton_;
    double lastTime_ = 0;
    int frame_ = 0;
    bool loop_ = false, playEnd_ = false;
};
