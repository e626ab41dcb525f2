#pragma once
// Walking straight to one point; a path is a chain of such walks. The main player is heard walking, and tells the
// server where he is and where he is heading at even distances.

#include "qkgame/view/scene/states/ActorState.h"
#include "qkgame/view/scene/states/StraightLine.h"

class MoveState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double seconds) override;
    void onLeave(int next) override;
    void onCreateRo() override;

    static void stopWalkingSounds(ActorSo& so);  // they go on from one walk to the next, until he stands or falls

private:
    void startWalkingSound();
    void reportOnTheWay(float step);
    void arrive();

    StraightLine line_;
    float accuSynStepDistance_ = 0, accuSynPositionDistance_ = 0;  // since the last report of each kind
};
