#pragma once

#include "core/ui/Image.h"
#include "platform/base/Loop.h"
#include "platform/engine/Skeleton.h"
#include "platform/zr/FrameAnimationSprite.h"

namespace Event {
// Sent on the sprite when a picture file is loaded.
struct TextureLoadEnd {
    std::string textureUrl;
};
}

class Sprite : public WithPicture<Control> {
public:
    using WithPicture::WithPicture;
    std::string_view uiType() const override { return "Sprite"; }

    // Loads the file in the background. `onLoaded` is called afterwards, and never during this call.
    static Ref<Sprite> create(std::string name, const std::string& path = {},
                              int priority = ResourceLoader::PRIORITY_UI, Call<void()> onLoaded = {});
    // With `sync` the file is loaded when this call returns, and `onLoaded` isn't called.
    static Ref<Sprite> create(std::string name, const std::string& path, bool sync,
                              int priority = ResourceLoader::PRIORITY_UI, Call<void()> onLoaded = {});
    static Ref<Sprite> createWithSpriteFrameName(std::string_view frame, std::string name = {});
    static Ref<Sprite> createWithTexture(std::string name, Ref<engine::Texture> texture, std::optional<Rect> part = {});

protected:
    void textureShown() override;
};

// Plays the pictures of a model or an effect, centred at its position.
class FrameAnimation : public Control {
public:
    FrameAnimation(std::string name, Ref<zr::FrameAnimationData> data);
    std::string_view uiType() const override { return "FrameAnimation"; }

    virtual void playAnimation(Loop loop = Loop::no, Call<void()> onEnd = {});
    virtual void stopAnimation() { sprite_->stopAnimation(); }

    zr::FrameAnimationData& getAnimationData() const { return *data_; }
    zr::FrameAnimationSprite& sprite() const { return *sprite_; }

    Rect getBoundingBox() const override;  // of the current picture

protected:
    void switchTo(Ref<zr::FrameAnimationData> data);  // shows the first picture of another animation

private:
    Ref<zr::FrameAnimationData> data_;
    Ref<zr::FrameAnimationSprite> sprite_;
};

// A skeletal animation, from "ui/x.json" and the atlas next to it.
class Spine : public Control {
public:
    Spine(std::string name, const std::string& dataFile, const std::string& atlasFile = {});
    std::string_view uiType() const override { return "Spine"; }

    void setAnimation(int track, const std::string& animation, Loop loop);
    void setSkin(const std::string& skin);
    // Of track 0; null: no animation plays
    engine::Skeleton::State* getStates() const { return skeleton_->getState(); }
    bool isComplete() const;

private:
    Ref<engine::Skeleton> skeleton_;
};
