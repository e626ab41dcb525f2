#pragma once
// Quests: those that can be accepted, and those that were.

#include "core/net/Packet.h"

struct TaskTrigger {
    int taskId = 0;
    RECORD(taskId)
};
struct TaskAccept {
    int taskId = 0;
    bool isFinish = false;
    RECORD(taskId, isFinish)
};

struct CS_TASK_INFO {
    RECORD()
};
struct SC_TASK_INFO {
    std::vector<TaskTrigger> triggerList;
    std::vector<TaskAccept> acceptList;
    bool staminaActive = false;  // the stamina quest is on today
    RECORD(triggerList, acceptList, staminaActive)
};
