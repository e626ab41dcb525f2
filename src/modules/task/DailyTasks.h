#pragma once
// The four kinds of quests that come back each day: daily, guild, bounty and stamina.

#include "modules/task/TaskInfo.h"

// How a kind stands today, and what its screens offer for it.
struct DailyTaskState {
    TaskType taskType{};
    int taskId = 0;
    std::string content;  // the goal, or that there is none yet
    int total = 0, finishCycle = 0, awardCycle = 0;
    Awards extAwardList;

    bool isShowShoe = false;                             // a cycle is under way
    bool isShowAccept = false, isDisableAccept = false;  // it can be accepted; or could be, if it were open
    bool isShowFinish = false;                           // the rest can be finished for gold
    bool isShowSubmit = false;                           // an award waits
    bool isShowDone = false;                             // nothing is left
};

// One thing of the awards of a whole day.
struct DailyAwardShare {
    int award_item = 0;
    std::int64_t num = 0, curNum = 0;  // in all, and earned so far

    std::string text() const;  // "100/300"
    double percent() const { return num > 0 ? 100.0 * double(curNum) / double(num) : 0; }
};

struct DailyOpening {
    bool isOpen = false;
    std::string reason = {};  // why not, where that is told
    explicit operator bool() const { return isOpen; }
};

namespace TaskLogic {

constexpr int textOfYesterday = 50157059;  // what he hunts no longer counts, but the award still waits

bool isDaily(TaskType type);
inline bool isPowerTask(TaskType type) { return type == TaskType::TYPE_POWER; }
int getDailyId(TaskType kind);  // 0 for other types

DailyOpening isDailyOpen(TaskType kind);
bool isDailyTaskFinish(const TaskAccept* accepted);  // an award waits, if only for some cycles
bool isDailyTaskTotalFinish(int taskId);
std::optional<int> getNextAcceptDailyTaskId();  // the first that is under way

DailyTaskState getDailyTypeTaskDataByTaskType(TaskType kind);
const DailyAwardRow& getDailyAwardConfig(TaskType kind);  // for the player's level
std::vector<DailyAwardShare> getDailyAwardStr(TaskType kind, int awardCycle);
const char* getAwardPicture(int itemTId);  // the small one beside a number

void askToFinishAtOnce(int taskId);  // the remaining cycles, for gold

}

namespace Task {

struct DailyCycles {
    int done = 0, all = 0;
};
DailyCycles getDailyCycleAll();
std::optional<std::int64_t> getNextAutoFinishTime();  // by the server's clock
bool hasGetDailyAward();                              // a day's last award waits

}
