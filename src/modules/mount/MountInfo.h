#pragma once

#include "protocol/MountProtocol.h"

#include <map>

namespace Event {
struct MountRedNotice {};                               // a growth line may have something to do now, or no longer
}

// How far the player's growth lines are.
struct MountInfo {
    std::map<int, StepData> steps;                      // by stepType
};
