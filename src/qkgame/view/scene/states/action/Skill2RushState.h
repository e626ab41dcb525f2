#pragma once
// The dash at the end of a player's second skill, through the target. The server is told only where the dash leads.
// onComplete also runs if the dash is interrupted.

#include "qkgame/view/scene/states/action/RushState.h"

class Skill2RushState : public RushState {
public:
    using RushState::RushState;
    void onLeave(int next) override;

protected:
    float speed() const override { return StateConsts::Skill2RushSpeed; }
    ModelAction getActionId() override;
    void leaveTrail(float travelled, double dt) override;
    void reportEndPoint() override;
};
