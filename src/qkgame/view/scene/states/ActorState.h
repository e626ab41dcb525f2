#pragma once
// One thing that an actor can be doing. Each actor has one object of each state, and one of them is current. A state
// runs whether or not the actor is drawn: without a render object it moves, counts and completes all the same.

#include "core/base/StateMachine.h"
#include "qkgame/define/StateConsts.h"

#include <optional>

class ActorSo;

// What is called when a command has been carried out.
using Completion = Call<void()>;

// What a command brings along for the state that it leads to. Each state reads the few that it needs.
struct ActorEnter {
    Vec2 point;  // where to go or aim; where the hit came from
    Completion onComplete;
    int skillId = 0;          // attack, gather
    bool secondJump = false;  // jump
    double delay = 0;         // beat fly: seconds on the ground before it completes
    StateConsts::ModelAction action = StateConsts::Actions::Stand;  // fake animation
    StateConsts::ChangeMapFlyType flyType = StateConsts::ChangeMapFlyType::FlyUpAndDown;
};

using ActorStates = StateMachine<ActorEnter>;

class ActorState : public State<ActorEnter> {
public:
    explicit ActorState(ActorSo& so) : so(so) {}

    // The actor has got its render object, or new parts on it: the state shows its animation again.
    virtual void onCreateRo() {}
    virtual void onDestroyRo() {}

    virtual void setAttackMovePt(Vec2) {}  // the server moves the actor meanwhile; only an attack slides there

protected:
    // Starts over, with the completion that complete() will call.
    void begin(const Completion& onComplete) {
        completeCallback = onComplete;
        isComplete = false;
    }
    // The completion runs at most once. It may well enter this state again, so nothing is to be done after this call.
    void complete() {
        isComplete = true;
        std::exchange(completeCallback, {})();
    }
    void onClear() override { completeCallback = {}; }

    ActorSo& so;
    Completion completeCallback;
    bool isComplete = false;
};
