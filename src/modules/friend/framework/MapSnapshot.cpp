/*
 * Takes one blurred picture of the map's ground and shows it as a child. The work waits for the
 * first draw, because capturing needs the renderer. It captures twice: first the map without its
 * objects and effects, then that picture through the blur shader.
 */
#include "modules/friend/framework/MapSnapshot.h"

#include "core/Platform.h"
#include "core/base/Layer.h"
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "core/ui/Sprite.h"
#include "platform/engine/RenderTexture.h"
#include "qkgame/view/scene/SceneView.h"

static constexpr float blurRadius = 10, blurStep = 5;

void MapSnapshot::init() {
    Control::init();
    setName("screenShoot");
    setContentSize(stage().winSize());
}

void MapSnapshot::draw(engine::Renderer& renderer, const engine::Paint&) {
    // Sets the flag before the capture, so a draw during it can't start a second one.
    if (!std::exchange(isTaken_, true)) take(renderer);
}

static Ref<Sprite> pictureOf(engine::Renderer& renderer, engine::Node& node) {
    auto still = make<engine::RenderTexture>(textures(), stage().winSize());
    still->capture(renderer, node);
    Ref<Sprite> picture = Sprite::createWithTexture("screenShootTemp", still->texture());
    picture->setAnchorPoint(0, 0);
    picture->touchEnabled = false;
    return picture;
}

static void showWhatStandsOnTheMap(bool on) {
    SceneView* world = sceneView();
    // Without a scene view there is nothing to hide, and the picture is taken all the same.
    if (!world) return;
    world->sceneObjectLayer().setVisible(on);
    world->frontEffectLayer().setVisible(on);
    world->backEffectLayer().setVisible(on);
}

void MapSnapshot::take(engine::Renderer& renderer) {
    showWhatStandsOnTheMap(false);
    Ref<Sprite> ground = pictureOf(renderer, mainScene().newSceneLayer());
    showWhatStandsOnTheMap(true);

    ground->shader(Shader::SHADER_TYPE_BLUR, {{"resolution", {stage().width(), stage().height()}},
                                              {"blurRadius", {blurRadius}},
                                              {"sampleStep", {blurStep}}});
    // This second capture stores the blurred result in a texture, so the shader needn't run again
    // in later frames. Only then can the sharp picture be cleared.
    addChild(pictureOf(renderer, *ground));
    ground->clear();
}
