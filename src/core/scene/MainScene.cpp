/*
 * Builds the main scene as a stack of layers and passes touches and keys on. init() creates the
 * layers, where a higher z lies further up, and hands some to the managers of screens, messages
 * and the waiting sign. Touches that reach the world's touch layer go out as StageClick events.
 * The layer accessors dereference their pointers, so they may be used only between init() and
 * onClear().
 */
#include "core/scene/MainScene.h"

#include "core/Config.h"
#include "core/Platform.h"
#include "core/base/Stage.h"
#include "core/dialogs/WaittingUI.h"
#include "core/managers/Statistics.h"
#include "core/managers/UIManager.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Image.h"
#include "core/ui/MemUsage.h"
#include "platform/base/Errors.h"
#include "platform/engine/Input.h"

namespace {

struct SceneKeys final : engine::KeyListener {
    bool keyPressed(engine::Key key) override {
        mainScene().noteKey();
        // Every key is noted, but only the back key counts as handled, and only if it has closed a
        // screen.
        return key == engine::Key::back && uiManager().closeTopUIByKeyEsc();
    }
};

}

MainScene& mainScene() {
    // The current scene may be of another class, for which the cast gives null.
    auto* scene = dynamic_cast<MainScene*>(stage().currentScene());
    require(scene, "no main scene yet");
    return *scene;
}

MainScene::MainScene() : Scene("main") {}

Ref<Layer> MainScene::layer(const char* name, int z) {
    auto layer = make<Layer>(name);
    layer->setContentSize(getContentSize());
    layer->touchEnabled = false;
    // Together with the line above, this lets touches pass to the layers below.
    layer->isClickThrough = true;
    addChild(layer, z);
    return layer;
}

Ref<Layer> MainScene::touchLayer(const char* name, int z) {
    Ref<Layer> touched = layer(name, z);
    touched->touchEnabled = true;
    return touched;
}

void MainScene::init() {
    sceneLayer_ = layer("sceneLayer", 0);
    newSceneLayer_ = layer("newSceneLayer", 1);
    sceneTouchLayer_ = touchLayer("sceneTouchLayer", 2);
    sceneTouchLayer_->isClickThrough = false;  // it takes all touches that no screen takes
    weatherLayer_ = layer("weatherLayer", 3);
    uiLayer_ = touchLayer("uiLayer", 10);
    uiEffectLayer_ = layer("uiEffectLayer", 20);
    messageLayer_ = layer("messageLayer", 30);
    uiManager().setLayers(uiLayer_.get(), uiEffectLayer_.get());
    commonUI().setLayer(messageLayer_.get());
    // At 25 the sign lies above the screens (10) and their effects (20), but below the messages
    // (30). No member holds this layer; it lives as a child of the scene.
    waitting().setLayer(touchLayer("waitingLayer", 25).get());  // the waiting sign blocks touches on the screens
    statistics().refresh();
    addTimer([] { statistics().refresh(); }, 1);
    if (config().Debug) showMemUsage(*this);
    keys_ = make<SceneKeys>();
    input().listen(keys_);

    sceneTouchLayer_->on<Event::TouchEvent>([this](const Event::TouchEvent& event) {
        // Any other phase ends the touch and clears the flag.
        touching_ = event.touch.etype == TouchPhase::began || event.touch.etype == TouchPhase::moved;
        eventBus().dispatch(Event::StageClick{event.touch});
    });
}

// A ring where the finger came down.
void MainScene::addTouchEff(const TouchRecord& touch) {
    using namespace engine;
    constexpr const char* name = "finger";
    constexpr float smallest = 0.3f, seconds = 0.35f;
    constexpr int overMessages = 40;
    // Quick taps show only one ring, the latest.
    removeChildByName(name);
    Ref<Image> ring = Image::createWithFrame(name, "finger");
    ring->setAnchorPoint(0.5f, 0.5f);
    ring->setPosition(convertToNodeSpace(touch.p));
    ring->setScale(smallest);
    addChild(ring, overMessages);
    // The ring grows from 0.3 to full size while it fades, then removes itself.
    ring->runAction(sequence(together(scaleTo(seconds, 1), fadeOut(seconds)), removeSelf()));
}

void MainScene::clearBattleScene() {
    weatherLayer_->removeAllChildren();
    sceneLayer_->removeAllChildren();
}

void MainScene::onClear() {
    // Null if init() hasn't run.
    if (keys_) keys_->clear();
    newSceneLayer_ = nullptr;
    sceneLayer_ = sceneTouchLayer_ = weatherLayer_ = nullptr;
    uiLayer_ = uiEffectLayer_ = messageLayer_ = nullptr;
    Scene::onClear();
}
