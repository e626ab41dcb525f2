#pragma once

#include "modules/battleScene/frame/HudPiece.h"

// The joystick in the lower left corner. Its knob follows the finger, and its base follows the knob for some distance.
// While the knob is held, the joystick sends the player repeatedly to a point a little ahead of him.
class VirtualRockerUI : public HudPiece {
public:
    static constexpr Vec2 CENTER_POS_IN_STAGE{160, 160};
    static constexpr float RADIUS = 65;  // a touch within it starts the joystick at once; the knob stays in it
    static constexpr float SENSITIVITY_MOVE = 13;  // shorter moves are ignored

    void build() override;
    void onHide() override;

    // Points are in the window.
    void doTouchStart(Vec2 at);
    void doTouchMove(Vec2 at);  // ignores small movements
    void follow(Vec2 at);
    void doTouchEnd();
    bool isWorking() const { return bool(timer_); }
    bool isInSight() const { return rocker->isVisible() && screen().isRunning(); }

private:
    void tick();
    void fade(float seconds, int base, int knob);

    Child<Control> rocker{this, "virtualRocker"};
    Child<DisplayObject> bg{this, "virtualRocker/bg"}, dot{this, "virtualRocker/dot"};

    Ref<TimerRecord> timer_;
    Vec2 start_, step_;
    std::optional<bool> hasLeftDeadZone_;  // none: the knob hasn't moved yet
    int stepNum_ = 0;                      // ticks since the direction changed
};
