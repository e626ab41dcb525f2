#pragma once

#include "core/base/Panel.h"
#include "core/game/MapConsts.h"
#include "modules/unused/MultipleTouchLayer.h"

// The older joystick, with eight directions. The game uses VirtualRockerUI.
class ControllerUI : public Panel {
public:
    enum CONTROLLER_TYPE { ALLWAYS_SHOW = 1, TOUCH_SHOW };  // always at its place; only under a finger
    struct Steered {
        Call<void(BattleDefine::Direction)> setControllerCmd;  // DIRECTION_NIL: stop
        Call<void()> resetPlayerAutoMove;
    };

    explicit ControllerUI(Skin skin, CONTROLLER_TYPE type = ALLWAYS_SHOW) : Panel(std::move(skin)), type_(type) {}
    void setBattleScene(Steered scene) { scene_ = std::move(scene); }
    static BattleDefine::Direction directionOf(Vec2 fromCentre);

private:
    void build() override;
    void initLayout() override;
    void onTouch(const Event::MultiTouchEvent& touch);
    void steer(Vec2 at);
    void stop();

    Child<Control> directController{this, "directController"};
    Child<DisplayObject> controllerDot{this, "directController/controllerDot"};
    CONTROLLER_TYPE type_;
    Steered scene_;
};
