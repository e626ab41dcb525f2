#pragma once
// Walking straight to one point; a path is a chain of such walks.

#include "qkgame/view/scene/states/ActorState.h"
#include "qkgame/view/scene/states/StraightLine.h"

class MoveState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double seconds) override;
    void onCreateRo() override;

private:
    void reportOnTheWay(float step);
    void arrive();

    StraightLine line_;
    float accuSynStepDistance_ = 0;      // pixels since the position was reported
    float accuSynPositionDistance_ = 0;  // pixels since the heading was reported
};
