#pragma once
// The quest window's list: the main quest, the branch quests, and the daily kinds except the bounty.

#include "modules/task/DailyTasks.h"

struct TaskListRow {
    const TaskRow* config = nullptr;
    std::string name;
    TaskState taskState = TASK_STATE_ACCEPT;
    std::string targetDes;                // markup
    std::optional<DailyTaskState> daily;  // only for a daily kind
};

struct TaskListGroup {
    int title = 0;  // text id
    std::vector<TaskListRow> sub = {};
};

std::vector<TaskListGroup> combinationTaskConnentUIData();  // always three groups
std::string titleOfDailyKind(TaskType kind);
