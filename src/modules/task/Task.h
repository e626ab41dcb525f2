#pragma once
// The player's quests: what he has accepted, how the main screen words it, and the way to their goals.

#include "config/TaskRow.h"
#include "core/Kept.h"
#include "core/base/EventDispatcher.h"
#include "protocol/TaskProtocol.h"

#include <map>
#include <optional>

namespace Event {
struct TaskUpdate {
    bool isAccept = false, isSubmit = false, isInit = false;
};
// For the panel on the main screen: this quest has changed; has just been finished; what stands below the quests has.
struct TaskTraceUpdate {
    int taskId;
};
struct TaskTraceJumpItem {
    int taskId;
};
struct TaskListRefresh {};
// Its arrow at the main quest is to come, or to go.
struct TriggleMainTaskGuide {};
struct StopMainTaskGuide {};
}

// moduleInfo<TaskInfo>(). Least answer: no packet fills it yet.
class TaskInfo {
public:
    void setAccept(const TaskAccept& accepted);
    const TaskAccept* getAccept(int taskId) const;  // null: it isn't accepted
    const std::map<int, TaskAccept>& getAcceptList() const { return acceptList_; }

    std::optional<int> getMainTaskId() const;                               // the accepted one
    std::optional<int> getCurMainTaskId() const { return curMainTaskId_; }  // or the last that was
    bool hasMonsterOnHookConfig() const { return false; }  // Least answer: no table names places to fight for a level.

    bool stopGuideMainTaskOneTime = false;  // the next arrow at the main quest is left out

private:
    std::map<int, TaskAccept> acceptList_;
    std::optional<int> curMainTaskId_;
};

struct TaskGoalText {
    std::string text;  // markup, with the progress
    bool canGetAward = false;
};

namespace TaskLogic {

std::vector<int> getList();  // main quests first, then branch quests, then the rest
std::string getName(int taskId);
TaskGoalText getContent(int taskId);
std::string getTypeName(TaskType type);

bool isDaily(TaskType type);  // or another kind that comes back each day
bool checkIsMainTask(int taskId);
bool isLevelMainTask(int taskId);  // an accepted main quest whose goal is a level
bool isTaskChapter(int taskId);

void gotoTask(int taskId);  // he pursues it by himself
bool gotoMonsterOnHook();   // he goes to monsters of his level, and fights; false: there is no such place

}

namespace Task {
void openTaskUI(std::optional<int> taskId = {});
// Its award has come into the bag. Least answer: it should also leave the accepted ones.
inline void onAwardInBag(int /*taskId*/) { eventBus().dispatch(Event::TaskUpdate{}); }
}
