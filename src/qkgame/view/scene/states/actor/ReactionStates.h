#pragma once

#include "qkgame/view/scene/states/ActorState.h"
#include "qkgame/view/scene/states/StraightLine.h"

// The actor flinches for a moment. The completion runs at the end, or as soon as something interrupts it.
class HurtState : public ActorState {
public:
    static constexpr double HurtTime = 0.4;

    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double seconds) override;
    void onLeave(int next) override;

private:
    double currentTime_ = 0;
};

// A hit pushes the actor to the point that the server names. The actor keeps facing the attacker.
class BeatBackState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double seconds) override;
    void onCreateRo() override;

private:
    StraightLine line_;
    float realSpeed_ = 0;
    int shownMountState_ = 0;
};

// A killing hit throws the actor away from the hit's origin. The nearer the origin, the longer the throw. The state
// completes after some time on the ground.
class BeatFlyState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double seconds) override;
    void onCreateRo() override;
    bool canChangeTo(int next) const override { return next == StateConsts::States::Died; }

private:
    void fly(double seconds);
    void setHeight(float height);

    Vec2 startPoint_, flyDiff_;
    float flyHeight_ = 0;
    double currentTime_ = 0;
    double completeDelayTime_ = 0;  // seconds from the landing until the state completes
    bool hasLanded_ = false;
};

// A stunned actor can only die or be thrown until the stun ends.
class DizzyState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onCreateRo() override;
    bool canChangeTo(int next) const override;
    void stopDizzy() { stopped_ = true; }

private:
    bool stopped_ = false;
};

// The actor dies, and the completion runs at the end of the animation. Only a forced change of state revives the actor.
class DiedState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onCreateRo() override;
    bool canChangeTo(int) const override { return false; }
};

// The main player repeats one action.
class FakeAnimationState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onCreateRo() override;

private:
    StateConsts::ModelAction action_ = StateConsts::Actions::Stand;
};
