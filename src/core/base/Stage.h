#pragma once
// The window's measures and the scene that is on. Lengths are design units: 1280 wide on screens up to 16:9, 720 high on
// wider ones.

#include "platform/base/Geometry.h"
#include "platform/base/Ref.h"

#include <string_view>

class Scene;

class Stage {
public:
    Stage();
    ~Stage();

    static constexpr Size designSize{1280, 720};
    Size frameSize() const { return frameSize_; }       // the device's, in pixels
    Size winSize() const { return winSize_; }
    float width() const { return winSize_.width; }
    float height() const { return winSize_.height; }
    // A size for layouts that must fit narrower screens: 1280 x 720 at 16:9, 1024 x 768 at 4:3.
    float bridgeWidth() const;
    float bridgeHeight() const;
    void setFrameSize(Size pixels);

    Scene* currentScene() const;
    void replaceScene(Ref<Scene> scene);                // clears the one before

    // Frames are drawn all the time; what changes outside of nodes and loads says so, for the day when they aren't.
    void setDirty(std::string_view reason = {});

private:
    Size frameSize_ = designSize, winSize_ = designSize;
    Ref<Scene> scene_;
};

Stage& stage();
