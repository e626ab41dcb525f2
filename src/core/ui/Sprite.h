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
    static Ref<Sprite> createWithSpriteFrameName(std::string_view frame, std::string name = {});
    static Ref<Sprite> createWithTexture(std::string name, Ref<engine::Texture> texture, std::optional<Rect> part = {});

protected:
    void textureShown() override;
};

// Plays the pictures of a model or an effect, about its middle.
class FrameAnimation : public Control {
public:
    FrameAnimation(std::string name, Ref<zr::FrameAnimationData> data);
    std::string_view uiType() const override { return "FrameAnimation"; }

    virtual void playAnimation(bool loop = false, Call<void()> onEnd = {});
    virtual void stopAnimation() { sprite_->stopAnimation(); }

    zr::FrameAnimationData& getAnimationData() const { return *data_; }
    zr::FrameAnimationSprite& sprite() const { return *sprite_; }

    Rect getBoundingBox() const override;  // around the picture that shows

protected:
    void switchTo(Ref<zr::FrameAnimationData> data);  // another animation, and its first picture

private:
    Ref<zr::FrameAnimationData> data_;
    Ref<zr::FrameAnimationSprite> sprite_;
};

// A figure on bones, from "ui/x.json" and the atlas beside it.
class Spine : public Control {
public:
    Spine(std::string name, const std::string& dataFile, const std::string& atlasFile = {});
    std::string_view uiType() const override { return "Spine"; }

    void setAnimation(int track, const std::string& animation, bool loop);
    void setSkin(const std::string& skin);
    engine::Skeleton::State* getStates() const { return skeleton_->getState(); }  // of track 0; null: none plays
    bool isComplete() const;

private:
    Ref<engine::Skeleton> skeleton_;
};
