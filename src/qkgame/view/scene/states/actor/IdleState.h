#pragma once
// Standing still. If the main player has a certain level, stands still in a dungeon or battle for long, and nobody
// touches the screen, he begins to fight automatically. On open maps, Pursuits.cpp does the same in both worlds.

#include "qkgame/view/scene/states/ActorState.h"

class IdleState : public ActorState {
public:
    using ActorState::ActorState;
    void onEnter(const ActorEnter& enter) override;
    void onUpdate(double seconds) override;
    void onCreateRo() override;

private:
    double idleSeconds_ = 0;
    int touches_ = 0;
};
