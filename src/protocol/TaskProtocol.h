#pragma once
// Only SC_TASK_INFO has whole records of quests, so it follows each accept, hand-in and award.

#include "core/net/Packet.h"
#include "protocol/Answers.h"
#include "protocol/Award.h"

enum TaskGoal : int;  // see config/TaskRow.h

struct TaskTrigger {  // a quest that can be accepted
    int taskId = 0;
    RECORD(taskId)
};
struct TaskContent {  // a goal of a quest
    int id = 0;
    TaskGoal contentType{};
    int target = 0;
    int num = 0, total = 0;
    int mapId = 0, x = 0, y = 0;
    RECORD(id, contentType, target, num, total, mapId, x, y)
};
struct TaskAccept {
    int taskId = 0;
    bool isFinish = false;
    int isToday = 0;            // 0: today's quest; else from an earlier day
    int cycle = 1, total = 1;   // for daily quest kinds: the current cycle, and the number of cycles
    int awardCycle = 0;         // cycles whose awards were paid
    std::int64_t autoTime = 0;  // when the quest finishes automatically
    int consumeGold = 0;        // the price of finishing one cycle at once
    Awards awardList = {};
    std::optional<Awards> extAwardList = {};
    std::vector<TaskContent> contentList = {};
    RECORD(taskId, isFinish, isToday, cycle, total, awardCycle, autoTime, consumeGold, awardList, extAwardList,
           contentList)

    bool belongsToToday() const { return isToday == 0; }
    const TaskContent* goal() const { return contentList.empty() ? nullptr : &contentList.front(); }
    bool asksFor(TaskGoal kind) const { return goal() && goal()->contentType == kind; }
};

struct CS_TASK_INFO {
    RECORD()
};
struct SC_TASK_INFO {  // the first one after a login also removes the client's other quests
    std::vector<TaskTrigger> triggerList;
    std::vector<TaskAccept> acceptList;
    bool staminaActive = false;  // the stamina quest is on today
    RECORD(triggerList, acceptList, staminaActive)
};
struct SC_TASK_UPDATE {
    int taskId = 0;
    bool isFinish = false;
    std::vector<TaskContent> contentList;  // only the changed goals
    RECORD(taskId, isFinish, contentList)
};
struct SC_TASK_DEL {
    int taskId = 0;
    RECORD(taskId)
};

struct CS_TASK_ACCEPT {
    static constexpr PacketKind packetKind = ONCE;
    int taskId = 0;
    RECORD(taskId)
};
struct SC_TASK_ACCEPT {
    Refused result{};
    int taskId = 0;
    RECORD(result, taskId)
};

struct CS_TASK_SUBMIT {  // hands the quest in at its NPC
    static constexpr PacketKind packetKind = ONCE;
    int taskId = 0;
    RECORD(taskId)
};
struct SC_TASK_SUBMIT {
    Refused result{};
    int taskId = 0;
    RECORD(result, taskId)
};
struct SC_TASK_SUBMIT_AWARD {
    int taskId = 0, cycle = 0;
    int flag = 0;  // 1: the player gets more, as a VIP
    RECORD(taskId, cycle, flag)
};

struct CS_TASK_GET_AWARD {  // claims the award without an NPC
    static constexpr PacketKind packetKind = ONCE;
    int taskId = 0;
    RECORD(taskId)
};
struct SC_TASK_GET_AWARD {
    int taskId = 0;
    Awards awardList;
    RECORD(taskId, awardList)
};

struct CS_TASK_ALL_FINISH {  // finishes all remaining cycles of a daily quest kind, for gold
    static constexpr PacketKind packetKind = SPENDS;
    int taskId = 0;
    RECORD(taskId)
};

// Advice on getting stronger. This client calculates it itself.
struct SC_GET_STRONGER_INFO {
    std::vector<int> list;
    RECORD(list)
};
struct SC_ADD_GET_STRONGER_INFO {
    int id = 0;
    RECORD(id)
};
struct SC_RM_GET_STRONGER_INFO {
    int id = 0;
    RECORD(id)
};
