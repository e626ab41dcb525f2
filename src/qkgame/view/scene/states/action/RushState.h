#pragma once
// A dash along the ground: with it the main player reaches a target that is too far away. Any command may interrupt it.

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
    static ModelAction randomJumpAction();

    StraightLine way_;

private:
    std::int64_t preRushTime_ = 0;  // when the last dash began, in whole seconds
    ModelAction preRushAction_ = StateConsts::Actions::Jump1;
};
