#pragma once
// The states that show what is done to an actor: he is hurt, pushed back, thrown, stunned or dead.

#include "qkgame/view/scene/states/ActorState.h"
#include "qkgame/view/scene/states/StraightLine.h"

// He flinches for a moment. The completion runs then, or as soon as something else cuts it short.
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

// A hit pushes him to where the server says. He keeps looking at where it came from.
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

// A killing hit throws him away from its point, the farther the nearer it was. He lies a while before it completes.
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
    double completeDelayTime_ = 0;  // what is left of it, once he has landed
    bool hasLanded_ = false;
};

// He can do nothing but die until the stun is taken off him.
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

// He falls, and the completion runs when he lies. Only force gets him up again.
class DiedState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onCreateRo() override;
    bool canChangeTo(int) const override { return false; }
};

// The main player shows one action over and over, for a scene of the story.
class FakeAnimationState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onCreateRo() override;

private:
    StateConsts::ModelAction action_ = StateConsts::Actions::Stand;
};
