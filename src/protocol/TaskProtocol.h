#pragma once
// Quests: those that can be accepted, and those that were.

#include "core/net/Packet.h"

struct TaskTrigger {
    int taskId = 0;
    RECORD(taskId)
};
struct TaskContent {  // a goal
    int id = 0, contentType = 0, target = 0;
    int num = 0, total = 0;
    int mapId = 0, x = 0, y = 0;
    RECORD(id, contentType, target, num, total, mapId, x, y)
};
struct TaskAccept {
    int taskId = 0;
    bool isFinish = false;
    std::vector<TaskContent> contentList = {};
    RECORD(taskId, isFinish, contentList)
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
