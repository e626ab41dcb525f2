#pragma once

#include "config/TaskRow.h"

#include <array>

enum TaskState {
    TASK_STATE_NOT_ACCEPT = 1,
    TASK_STATE_ACCEPT,
    TASK_STATE_FINISH,  // all of today's cycles are done
    TASK_STATE_CAN_SUBMIT,
    TASK_STATE_NOT_OPEN,
    TASK_STATE_FINISH_HAD_AWARD,  // done, but the award isn't claimed yet
};

enum TaskUpdateSource {
    TASK_UPDATE_SOURCE_Bag,
    TASK_UPDATE_SOURCE_SCTaskAccept,
    TASK_UPDATE_SOURCE_SCTaskSubmit,
    TASK_UPDATE_SOURCE_SCTaskInfo,
    TASK_UPDATE_SOURCE_SCTaskUpdate,
    TASK_UPDATE_SOURCE_SCTaskSubmitAward,
    TASK_UPDATE_SOURCE_SCTaskGetAward,
    TASK_UPDATE_SOURCE_SCTaskDel,
};

namespace TaskDefine {

// Each daily kind is one quest, with several cycles a day.
constexpr int DAILY_TASK_ID = 10000, GUILD_TASK_ID = 11000, BOUNTIY_TASK_ID = 12000, POWER_TASK_ID = 13000;
constexpr std::array DAILY_KINDS{TaskType::TYPE_DAILY, TaskType::TYPE_GUILD, TaskType::TYPE_BOUNTIY,
                                 TaskType::TYPE_POWER};

constexpr int FIRST_TASK_ID = 20001;
constexpr int COLLECT_BSJ_TASKID = 20002;  // pulls a sword from a stone; the next quest waits until the player holds it
constexpr int FIRST_WEAPON_FIGURE = 1;
// The first chapter's last quest waits in the village until the player has seen that sword reforged.
constexpr int CHAPTER1_LAST_TASK_ID = 20012, CHAPTER1_MAP_ID = 101, CHAPTER1_WEAPON = 9011001;

// idle seconds after which quests of the first chapters continue automatically
constexpr float FREE_AUTO_TASK_TIME = 30;
constexpr int TASK_SUBMIT_UI_DELAY = 6;  // seconds after which an NPC's dialog continues automatically
constexpr std::array TASK_SYSTEM_PARAM_SKILLS{229, 230, 231, 232};  // these parameters name the quests that give skills

}
