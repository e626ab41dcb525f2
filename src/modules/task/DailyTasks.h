#pragma once
// The four kinds of daily quests: daily, guild, bounty and stamina.

#include "modules/task/TaskInfo.h"

// Today's state of one kind, and what its screens offer.
struct DailyTaskState {
    TaskType taskType{};
    int taskId = 0;
    std::string content;                             // the goal, or why there is none
    int total = 0, finishCycle = 0, awardCycle = 0;  // cycles: of the day, finished, and paid
    Awards extAwardList;

    bool isShowShoe = false;                             // a cycle is under way
    bool isShowAccept = false, isDisableAccept = false;  // the quest can be accepted; disabled: not open yet
    bool isShowFinish = false;                           // the remaining cycles can be finished for gold
    bool isShowSubmit = false;                           // an award can be claimed
    bool isShowDone = false;                             // nothing is left to do today
};

// One item among the awards of a whole day.
struct DailyAwardShare {
    int award_item = 0;
    std::int64_t num = 0, curNum = 0;  // in total, and earned so far

    std::string text() const;  // "100/300"
    double percent() const { return num > 0 ? 100.0 * double(curNum) / double(num) : 0; }
};

struct DailyOpening {
    bool isOpen = false;
    std::string reason = {};  // may be empty
    explicit operator bool() const { return isOpen; }
};

namespace TaskLogic {

// Says that the quest is yesterday's: its kills no longer count, but its award can be claimed.
constexpr int textOfYesterday = 50157059;

bool isDaily(TaskType type);
inline bool isPowerTask(TaskType type) { return type == TaskType::TYPE_POWER; }  // its award is stamina
int getDailyId(TaskType kind);                                                   // 0 for other types

DailyOpening isDailyOpen(TaskType kind);
bool isDailyTaskFinish(const TaskAccept* accepted);  // an award can be claimed, even if only for some cycles
bool isDailyTaskTotalFinish(int taskId);
std::optional<int> getNextAcceptDailyTaskId();  // the first daily quest under way

DailyTaskState getDailyTypeTaskDataByTaskType(TaskType kind);
const DailyAwardRow& getDailyAwardConfig(TaskType kind);                        // for the player's level
std::vector<DailyAwardShare> getDailyAwardStr(TaskType kind, int finishCycle);  // one for each item
const char* getAwardPicture(int itemTId);  // the small picture beside the award's number

void askToFinishAtOnce(int taskId);  // offers to finish the remaining cycles for gold

}

namespace Task {

struct DailyCycles {
    int done = 0, all = 0;
};
DailyCycles getDailyCycleAll();
std::optional<std::int64_t> getNextAutoFinishTime();  // by the server's clock
bool hasGetDailyAward();                              // a quest's award for all cycles can be claimed

}
