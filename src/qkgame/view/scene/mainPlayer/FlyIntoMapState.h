#pragma once
// A new character's first appearance: he glides in from the upper left, with his shadow below him on the ground, and
// lands at his starting point.

#include "qkgame/view/scene/states/ActorState.h"

class FlyIntoMapState : public ActorState {
public:
    using ActorState::ActorState;

    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double dt) override;
    void onLeave(int next) override;
    void onCreateRo() override;
    bool canChangeTo(int) const override { return isComplete; }

private:
    void placeModel(float away);

    double time_ = 0;
    Vec2 shadowPos_;
};
