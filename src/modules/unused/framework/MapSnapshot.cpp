/*
 * Makes a still, blurred picture of the ground the first time it is drawn, when a renderer is at
 * hand. The ground is captured into one texture, shown through the blur shader and captured again,
 * so the blur is computed once and later frames draw a plain sprite.
 */
#include "modules/unused/framework/MapSnapshot.h"

#include "core/Platform.h"
#include "core/base/Layer.h"
#include "core/base/Stage.h"
#include "core/ui/Sprite.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/engine/RenderTexture.h"

static constexpr float blurRadius = 10, blurStep = 5;

void MapSnapshot::init() {
    Control::init();
    setName("screenShoot");
    setContentSize(stage().winSize());
}

void MapSnapshot::draw(engine::Renderer& renderer, const engine::Paint&) {
    // The flag is set before the attempt, so a snapshot without a map stays empty and doesn't try
    // again each frame.
    if (!std::exchange(isTaken_, true)) take(renderer);
}

static Ref<Sprite> pictureOf(engine::Renderer& renderer, engine::Node& node) {
    auto still = make<engine::RenderTexture>(textures(), stage().winSize());
    still->capture(renderer, node);
    Ref<Sprite> picture = Sprite::createWithTexture("screenShootTemp", still->texture());
    picture->setAnchorPoint(0, 0);
    // Touches are meant for the snapshot itself, not for the picture lying in it.
    picture->touchEnabled = false;
    return picture;
}

void MapSnapshot::take(engine::Renderer& renderer) {
    Ref<Sprite> ground;
    sceneProxy().showGroundAlone([&](engine::Node& world) { ground = pictureOf(renderer, world); });
    if (!ground) return;  // no map is open

    ground->shader(Shader::SHADER_TYPE_BLUR, {{"resolution", {stage().width(), stage().height()}},
                                              {"blurRadius", {blurRadius}},
                                              {"sampleStep", {blurStep}}});
    addChild(pictureOf(renderer, *ground));
    ground->clear();
}
