#pragma once
// A change of map that is flown: the main player leaps out of the screen on the old map, and drops into it on the new
// one. In the guide's dungeons a gourd sucks him up and pours him out instead. No command can cut either short.

#include "qkgame/view/scene/states/action/ActionState.h"

class ChangeMapState : public ActionState {
public:
    using ActionState::ActionState;
    void onCreateRo() override;
    void onLeave(int next) override;  // he is on the ground, whole and to be seen
    bool canChangeTo(int) const override { return isComplete; }

protected:
    void beginFlight(const ActorEnter& enter);
    void showGourd(int effectId, bool remove);
    void show();
    float top() const;  // the height at which he is gone
    float speed() const;

    bool byGourd_ = false;
    float height_ = 0, scale_ = 1;
};

// Ends with Event::FlyMapUpComp, on which the map is changed.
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
