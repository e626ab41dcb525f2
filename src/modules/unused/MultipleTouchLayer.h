#pragma once

#include "core/base/Control.h"

namespace engine {
class TouchListener;
}

namespace Event {
// A finger touches, moves or lifts.
struct MultiTouchEvent {
    TouchPhase etype;
    int id;
    Vec2 p, beganTouchPos;  // the finger's current and first position
    bool cancelled;
};
}

// Receives all touches for joysticks, also those that other controls take. It blocks none.
class MultipleTouchLayer : public Control {
public:
    explicit MultipleTouchLayer(std::string name);
    std::string_view uiType() const override { return "MultipleTouchLayer"; }

protected:
    void onEnter() override;
    void onExit() override;

private:
    Ref<engine::TouchListener> fingers_;
};
