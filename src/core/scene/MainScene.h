#pragma once
// The one scene of the client: the world at the bottom, screens over it, effects and messages over them. The
// back key (Esc) closes the top screen.

#include "core/base/Layer.h"
#include "core/base/Scene.h"

namespace Event {
// A touch that no screen took.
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

    Control& sceneLayer() { return *sceneLayer_; }            // the earlier world's
    Layer& newSceneLayer() { return *newSceneLayer_; }        // the world
    Control& sceneTouchLayer() { return *sceneTouchLayer_; }  // touches that are meant for it
    Control& weatherLayer() { return *weatherLayer_; }
    Control& uiLayer() { return *uiLayer_; }  // all screens
    Control& uiEffectLayer() { return *uiEffectLayer_; }
    Control& messageLayer() { return *messageLayer_; }

    void clearBattleScene();  // it leaves the stage; the other one empties itself

    WeakRef<DisplayObject> _bagIcon;               // where items fly to
    bool isTouching() const { return touching_; }  // the player touches the world

protected:
    void addTouchEff(const TouchRecord&) override;
    void init() override;
    void onClear() override;

private:
    Ref<Layer> layer(const char* name, int z, bool touches);
    Ref<Layer> newSceneLayer_;
    Ref<Control> sceneLayer_, sceneTouchLayer_, uiLayer_, uiEffectLayer_, messageLayer_;
    Ref<Control> weatherLayer_;
    Ref<engine::KeyListener> keys_;
    bool touching_ = false;
};

MainScene& mainScene();
