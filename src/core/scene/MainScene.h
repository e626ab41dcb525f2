#pragma once
// The scene after the logo: the world at the bottom, then screens, then effects and messages.

#include "core/base/Layer.h"
#include "core/base/Scene.h"

namespace Event {
// Sent for each phase of a touch that no screen has handled.
struct StageClick {
    TouchRecord touch;
};
}

namespace engine {
class KeyListener;
}

class MainScene : public Scene {
public:
    MainScene();

    Control& sceneLayer() { return *sceneLayer_; }      // the world of src/qkgame/earlier
    Layer& newSceneLayer() { return *newSceneLayer_; }  // the world
    Control& sceneTouchLayer() { return *sceneTouchLayer_; }
    Control& weatherLayer() { return *weatherLayer_; }
    Control& uiLayer() { return *uiLayer_; }  // all screens
    Control& uiEffectLayer() { return *uiEffectLayer_; }
    Control& messageLayer() { return *messageLayer_; }

    void clearBattleScene();  // sceneLayer and the weather; the world clears its own layer

    WeakRef<DisplayObject> _bagIcon;               // where items fly to
    bool isTouching() const { return touching_; }  // the player's finger is on the world

protected:
    void addTouchEff(const TouchRecord&) override;
    void init() override;
    void onClear() override;

private:
    Ref<Layer> layer(const char* name, int z);  // takes no touches
    Ref<Layer> touchLayer(const char* name, int z);
    Ref<Layer> newSceneLayer_;
    Ref<Control> sceneLayer_, sceneTouchLayer_, uiLayer_, uiEffectLayer_, messageLayer_;
    Ref<Control> weatherLayer_;
    Ref<engine::KeyListener> keys_;
    bool touching_ = false;
};

MainScene& mainScene();
