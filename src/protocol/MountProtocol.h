#pragma once
// The growth lines: mounts, pets, wings and their like.

#include "core/net/Packet.h"

struct StepData {
    int stepType = 0;  // the line
    int step = 0;
    int growNum = 0, aptitudeNum = 0;  // pills that it has taken
    RECORD(stepType, step, growNum, aptitudeNum)
};
struct SC_STEP_DATA {  // once, when the game is entered
    std::vector<StepData> list;
    RECORD(list)
};
