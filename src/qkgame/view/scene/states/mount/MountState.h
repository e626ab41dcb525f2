#pragma once
// How a player is mounted: on foot, seated, or standing on his mount. From one to another he hops in an arc, while the
// mount stays on the ground and fades out and in. Until he has landed, only his death can begin another change.

#include "qkgame/view/scene/states/ActorState.h"

class PlayerSo;

struct MountEnter {
    Completion onComplete;   // called after a hop
    bool immediate = false;  // without a hop; MountUpState always hops
};

using MountMachine = StateMachine<MountEnter>;

class BaseMountState : public State<MountEnter> {
public:
    BaseMountState(PlayerSo& so, StateConsts::RideState id) : so(so), id_(id) {}

    void onEnter(const MountEnter& enter) override;
    void onUpdate(double seconds) override;
    bool canChangeTo(int) const override { return isComplete_; }
    void onCreateRo();

    bool getIsChanging() const { return !isComplete_; }
    virtual float getStandHeight() const = 0;  // the rider's height after the hop

protected:
    struct Hop {
        float jumpHeight = 0;
        float endHeight = 0;  // relative to the rider's height before the hop
        double jumpTime = StateConsts::JumpRideTime;
    };
    virtual std::optional<Hop> getHop(int previous, bool immediate) const = 0;  // none: the change is immediate
    virtual void fadeStep(double progress) = 0;                                 // only called while the player is drawn
    virtual void onLanded() {}
    virtual void placeParts() = 0;

    void setMountOpacity(double share);
    void crossFade(double progress);             // out during the first half of the hop, in during the second
    void showMount(bool saddled, bool stoodOn);  // neither: shows the rider's own shadow
    void onClear() override { completeCallback_ = {}; }

    PlayerSo& so;

private:
    StateConsts::ModelAction getActionId() const;
    void land();
    void resetStateAnimation();
    void changeStateCompelete();

    StateConsts::RideState id_;
    bool isComplete_ = true;
    Completion completeCallback_;
    Hop hop_;
    double accuTime_ = 0;
};

class MountDownState : public BaseMountState {
public:
    explicit MountDownState(PlayerSo& so) : BaseMountState(so, StateConsts::MountStates::Down) {}
    float getStandHeight() const override { return 0; }

private:
    std::optional<Hop> getHop(int previous, bool immediate) const override;
    void fadeStep(double progress) override;
    void onLanded() override;
    void placeParts() override;
};

class MountStandState : public BaseMountState {
public:
    explicit MountStandState(PlayerSo& so) : BaseMountState(so, StateConsts::MountStates::Stand) {}
    float getStandHeight() const override;

private:
    std::optional<Hop> getHop(int previous, bool immediate) const override;
    void fadeStep(double progress) override;
    void placeParts() override;
};

class MountUpState : public BaseMountState {  // seated
public:
    explicit MountUpState(PlayerSo& so) : BaseMountState(so, StateConsts::MountStates::Up) {}
    float getStandHeight() const override;

private:
    std::optional<Hop> getHop(int previous, bool immediate) const override;
    void fadeStep(double progress) override;
    void placeParts() override;
};
