#pragma once
// What auto-fight remembers. OnHookController.cpp starts and stops it; OnHookStep.cpp decides what the player does.

#include "platform/base/Scope.h"
#include "qkgame/model/OnHookModel.h"

namespace OnHookController {

struct State {
    HookTargets targets{HookTarget{}};
    int monsterTid = 0;  // of the target entry in use

    void (*step)() = nullptr;  // of the world that is shown
    bool isRunning = false;
    bool isStepping = false;  // not yet, while a delayed start is pending
    double sinceStep = 0;
    bool isWalkingToAutoFightSpot = false;
    Vec2 autoFightSpot;         // the last one that he has set out for
    bool hasJustBegun = false;  // until the first step
    // The main player's target when auto-fight began: if it was gathered by hand, it is given up once that is done.
    ActorId earlierTarget = ActorId::None;
    std::int64_t lastWalkingAttack = 0;  // in whole seconds: he attacks at most once a second while he walks

    double secondTapUntil = 0;  // on the stage's clock

    Scope delayedStart, announcement;
};

State& state();

}
