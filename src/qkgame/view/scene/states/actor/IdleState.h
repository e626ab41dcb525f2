#pragma once
// Standing still. If the main player has a certain level, stands still for long, and nobody touches the screen, he
// begins to fight automatically.

#include "qkgame/view/scene/states/ActorState.h"

class IdleState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double seconds) override;
    void onCreateRo() override;

private:
    void startAutomaticPlay();

    double idleSeconds_ = 0;
    int touches_ = 0;
    std::optional<double> autoMaxTime_;  // seconds before automatic play; only set for the main player
};
