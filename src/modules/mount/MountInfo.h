#pragma once

#include "config/FigureRow.h"
#include "modules/mount/MountDefine.h"
#include "protocol/MountProtocol.h"

#include <map>

namespace Event {
struct MountRedNotice {};  // a growth line may have something to do now, or no longer
}

// How far the player's growth lines are.
struct MountInfo {
    std::map<int, StepData> steps;  // by stepType

    // What the tables say of a line at a step; nullptr: it has no such step.
    static const StepRow* getMountConfig(MountType type, int step);
    static const FigureRow* getModelData(MountType type, int step);
    static std::vector<int> getShowSkillsByType(MountType type);  // all that it will ever learn
};
