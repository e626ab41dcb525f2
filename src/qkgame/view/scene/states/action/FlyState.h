#pragma once
// One jump of a flight across the map: a long, flat parabola, without the mount. For the main player, events report the
// start of each jump and the end of the last one.

#include "qkgame/view/scene/states/action/ActionState.h"
#include "qkgame/view/scene/states/action/MountFade.h"

class FlyState : public ActionState {
public:
    using ActionState::ActionState;

    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double dt) override;
    void onLeave(int next) override;
    void onCreateRo() override;
    bool canChangeTo(int next) const override;

protected:
    void onClear() override;

private:
    void takeOff();
    void flyOn(double dt);
    void touchDown();
    void tellFlightIsOver();

    Vec2 startPoint_, targetPoint_;
    float jumpSpeed_ = 0, startHeight_ = 0;
    double jumpTime_ = 0, accuTime_ = 0;
    MountFade mount_;
    bool startWasTold_ = false;
};
