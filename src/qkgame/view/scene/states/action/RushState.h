#pragma once
// A dash along the ground to a point: how the main player closes in on a target that is out of reach. Any command may
// cut it short. On foot he leaves afterimages.

#include "qkgame/view/scene/states/StraightLine.h"
#include "qkgame/view/scene/states/action/ActionState.h"

class RushState : public ActionState {
public:
    using ActionState::ActionState;

    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double dt) override;
    void onCreateRo() override;

protected:
    virtual float speed() const;
    virtual ModelAction getActionId();
    virtual void leaveTrail(float travelled, double dt);
    virtual void reportEndPoint();
    static ModelAction drawLeapAction();

    StraightLine way_;

private:
    std::int64_t preRushTime_ = 0;  // whole seconds
    ModelAction preRushAction_ = StateConsts::Actions::Jump1;
};
