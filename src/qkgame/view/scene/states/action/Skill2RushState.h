#pragma once
// The dash through a target with which a player's second skill ends. The server hears only where it leads, and the
// attack that began it is completed however it ends.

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
