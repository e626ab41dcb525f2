#pragma once
// A change of map by flight: the main player jumps out of the screen on the old map, and drops into it on the new one.
// In the guide's dungeons a gourd sucks him up and pours him out instead. No command interrupts a flight.

#include "qkgame/view/scene/states/action/ActionState.h"

class ChangeMapState : public ActionState {
public:
    using ActionState::ActionState;
    void onCreateRo() override;
    void onLeave(int next) override;  // puts the player on the ground, at his full size and visible
    bool canChangeTo(int) const override { return isComplete; }

protected:
    void beginFlight(const ActorEnter& enter);
    void showGourd(int effectId, bool remove);
    void placeFigure();
    float top() const;  // where the way up ends, and the way down begins
    float speed() const;

    bool byGourd_ = false;
    float height_ = 0, scale_ = 1;
    float stretch_ = 1;  // of the height
};

// Ends with Event::FlyMapUpComp, after which the map changes.
class ChangeMapUpState : public ChangeMapState {
public:
    using ChangeMapState::ChangeMapState;
    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double dt) override;
};

class ChangeMapDownState : public ChangeMapState {
public:
    using ChangeMapState::ChangeMapState;
    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double dt) override;

private:
    void land();
};
