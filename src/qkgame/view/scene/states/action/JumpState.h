#pragma once
// A jump to a point of the map, at an even speed. In the air no other command can begin but a second jump. Death, a
// throw, a lost connection and moves by the server interrupt it. Over ground that can't be walked the mount fades out,
// and comes back for the landing.

#include "qkgame/view/scene/states/action/ActionState.h"
#include "qkgame/view/scene/states/action/JumpCurve.h"
#include "qkgame/view/scene/states/action/MountFade.h"

class JumpState : public ActionState {
public:
    using ActionState::ActionState;

    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double dt) override;
    void onLeave(int next) override;
    void onCreateRo() override;
    bool canChangeTo(int next) const override;

private:
    void takeOff();
    void showSecondJumpEffect();
    bool isInTheAir() const;
    void flyOn(double dt);
    void setMountOpacityByAccuTime();
    void land();
    void lowerNamePlate();
    StateConsts::RoleMoveType moveType() const;

    Vec2 startPoint_, targetPoint_;
    bool secondJump_ = false;
    float jumpSpeed_ = 0;
    double jumpTime_ = 0, accuTime_ = 0;
    JumpCurve curve_;
    MountFade mount_;
    bool isNamePlateRaised_ = false;  // only if the jump began in the water
};
