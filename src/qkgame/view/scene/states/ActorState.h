#pragma once
// The base of an actor's states. Each actor has one object of each state, one of them current. States also run while
// the actor isn't drawn.

#include "core/base/StateMachine.h"
#include "qkgame/define/StateConsts.h"

#include <optional>

class ActorSo;

// Called when a command has been carried out.
using Completion = Call<void()>;

// The arguments of a command. The new state reads only those that it needs.
struct ActorEnter {
    Vec2 point;  // where to go or aim; where the hit came from
    Completion onComplete;
    int skillId = 0;  // for attacking and gathering
    bool secondJump = false;
    double delay = 0;  // for a killed actor that is thrown: seconds on the ground before the state completes
    StateConsts::ModelAction action = StateConsts::Actions::Stand;  // for FakeAnimationState
    StateConsts::ChangeMapFlyType flyType = StateConsts::ChangeMapFlyType::FlyUpAndDown;
};

using ActorStates = StateMachine<ActorEnter>;

class ActorState : public State<ActorEnter> {
public:
    explicit ActorState(ActorSo& so) : so(so) {}

    // The actor has a new render object, or new parts on it: the state shows its animation again.
    virtual void onCreateRo() {}
    virtual void onDestroyRo() {}

    virtual void setAttackMovePt(Vec2) {}  // the server moves an attacking actor; never called for the main player

protected:
    void begin(const Completion& onComplete) {
        completeCallback = onComplete;
        isComplete = false;
    }
    // The completion runs at most once. It may enter this state again, so don't change this object after the call.
    void complete() {
        isComplete = true;
        std::exchange(completeCallback, {})();
    }
    void onClear() override { completeCallback = {}; }

    ActorSo& so;
    Completion completeCallback;
    bool isComplete = false;
};
