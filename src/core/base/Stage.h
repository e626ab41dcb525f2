#pragma once
// The window's size and the current scene. Lengths are design units: 1280 wide on screens up to 16:9, 720 high on wider
// ones.

#include "platform/base/Geometry.h"
#include "platform/base/Ref.h"

class Scene;

class Stage {
public:
    Stage();
    ~Stage();

    static constexpr Size designSize{1280, 720};
    Size frameSize() const { return frameSize_; }  // the device's, in pixels
    Size winSize() const { return winSize_; }
    float width() const { return winSize_.width; }
    float height() const { return winSize_.height; }
    void setFrameSize(Size pixels);

    Scene* currentScene() const;
    void replaceScene(Ref<Scene> scene);  // clears the one before
    bool isDebugTouch = false;            // prints each Control that a touch passes, except buttons and links

private:
    Size frameSize_ = designSize, winSize_ = designSize;
    Ref<Scene> scene_;
};

Stage& stage();
