#pragma once
// The state of auto-fight. OnHookController.cpp starts and stops it; OnHookStep.cpp decides what the player does.

#include "platform/base/Scope.h"
#include "protocol/Ids.h"
#include "qkgame/model/OnHookModel.h"

#include <memory>

namespace OnHookController {

struct State {
    HookTargets targets{HookTarget{}};
    int monsterTid = 0;  // table row of the monsters or things to look for now; 0: all

    void (*step)() = nullptr;
    bool isRunning = false;        // also false after a start with setFlag = false
    bool isStepping = false;       // step() is called regularly; false while the hero first finishes something else
    double sinceStep = 0;          // negative during a start's delay
    std::optional<Vec2> nextSpot;  // the player is walking to this auto-fight spot
    bool hasJustBegun = false;
    std::weak_ptr<int> gatherRequest;  // ends when the server has handled the latest one, or with the connection
    // Whole seconds: the player attacks while walking at most once a second.
    std::int64_t lastWalkingAttack = 0;

    double secondTapUntil = 0;  // a tap on the ground before this time stops auto-fight; in timers().now()

    Scope announcement;
};

State& state();

}
