#pragma once
// Standing still. A main player of some level who is left standing for long, and whose screen nobody touches, goes
// fighting by himself.

#include "qkgame/view/scene/states/ActorState.h"

class IdleState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double seconds) override;
    void onCreateRo() override;

private:
    void startAutomaticPlay();

    double totalTime_ = 0;
    int touches_ = 0;
    std::optional<double> autoMaxTime_;  // only the main player has one
};
