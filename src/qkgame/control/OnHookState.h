#pragma once
// What auto-fight remembers. OnHookController.cpp starts and stops it; OnHookStep.cpp decides what the player does.

#include "platform/base/Scope.h"
#include "qkgame/model/OnHookModel.h"

namespace OnHookController {

struct State {
    HookTargets targets{HookTarget{}};
    int monsterTid = 0;  // of the entry that it is after

    void (*step)() = nullptr;  // the world's
    bool isRunning = false;
    bool isStepping = false;  // not yet, while a delayed start is pending
    double sinceStep = 0;
    bool isWalkingToAutoFightSpot = false;
    Vec2 autoFightSpot;                  // the last one that he has set out for
    bool hasJustBegun = false;           // until the first step
    ActorId leftThing = ActorId::None;   // what he gathered by hand before; it no longer keeps him
    std::int64_t lastWalkingAttack = 0;  // the device's second

    double secondTapUntil = 0;  // on the stage's clock

    Scope delayedStart, announcement;
};

State& state();

}
