/*
 * Computes the window's size in design units and swaps scenes.
 */
#include "core/base/Stage.h"

#include "core/Platform.h"
#include "core/base/Scene.h"
#include "platform/base/Log.h"
#include "platform/engine/Director.h"

#include <ctime>
#include <fmt/format.h>

Stage::Stage() = default;

Stage::~Stage() { replaceScene(nullptr); }

void Stage::setFrameSize(Size pixels) {
    // Keeps the last size, and avoids a division by zero below.
    if (pixels.width <= 0 || pixels.height <= 0) return;
    frameSize_ = pixels;
    // 2400 x 1080 pixels are wide: the scale is 1.5 and the window 1600 x 720. 1024 x 768 gives
    // 0.8 and 1280 x 960.
    bool wide = pixels.width / pixels.height > designSize.width / designSize.height;
    float scale = wide ? pixels.height / designSize.height : pixels.width / designSize.width;
    winSize_ = {pixels.width / scale, pixels.height / scale};
    Log::detail(fmt::format("frame {} x {}, design {} x {}, window {} x {}", pixels.width, pixels.height,
                            designSize.width, designSize.height, winSize_.width, winSize_.height));
}

Scene* Stage::currentScene() const { return scene_.get(); }

void Stage::replaceScene(Ref<Scene> scene) {
    std::clock_t began = std::clock();
    // From here on currentScene() is the new scene, even for code that runs while the old one is
    // cleared.
    Ref<Scene> before = std::exchange(scene_, scene);
    if (before) {
        before->touchEnabled = false;
        before->clear();
    }
    director().run(scene);
    if (!scene) return;
    scene->enter();
    Log::detail(fmt::format("scene {}: {} ms", scene->getName(), (std::clock() - began) * 1000 / CLOCKS_PER_SEC));
}
