#include "modules/task/Task.h"

#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "modules/funcOpen/FuncOpenDefine.h"

static constexpr int EVENT_LEVEL = 1;  // a kind of goal

static TaskType typeOf(int taskId) {
    const TaskRow* row = conf::task().find(taskId);
    return row ? row->type : TaskType::TYPE_BRANCH;
}

void TaskInfo::setAccept(const TaskAccept& accepted) {
    acceptList_[accepted.taskId] = accepted;
    if (TaskLogic::checkIsMainTask(accepted.taskId)) curMainTaskId_ = accepted.taskId;
}

const TaskAccept* TaskInfo::getAccept(int taskId) const {
    auto found = acceptList_.find(taskId);
    return found == acceptList_.end() ? nullptr : &found->second;
}

std::optional<int> TaskInfo::getMainTaskId() const {
    return curMainTaskId_ && getAccept(*curMainTaskId_) ? curMainTaskId_ : std::nullopt;
}

namespace TaskLogic {

// Least answer: the accepted ones only.
std::vector<int> getList() {
    std::vector<int> quests;
    for (const auto& [taskId, accepted] : moduleInfo<TaskInfo>().getAcceptList()) quests.push_back(taskId);
    std::ranges::stable_sort(quests, {}, [](int taskId) { return std::min(typeOf(taskId), TaskType::TYPE_DAILY); });
    return quests;
}

// Least answer: without the cycles of daily quests.
std::string getName(int taskId) {
    const TaskRow* row = conf::task().find(taskId);
    return row ? row->name : "";
}

// Least answer: the row's own words, and the count of the first goal.
TaskGoalText getContent(int taskId) {
    const TaskRow* row = conf::task().find(taskId);
    const TaskAccept* accepted = moduleInfo<TaskInfo>().getAccept(taskId);
    if (!row || !accepted || accepted->contentList.empty()) return {row ? row->des : ""};
    const TaskContent& goal = accepted->contentList.front();
    return {row->des + " " + rt::need(goal.num, goal.total), accepted->isFinish};
}

std::string getTypeName(TaskType type) {
    switch (type) {
    case TaskType::TYPE_MAIN: return lang(19011);     // 主线
    case TaskType::TYPE_BRANCH: return lang(19012);   // 支线
    case TaskType::TYPE_DAILY: return lang(19013);    // 日常
    case TaskType::TYPE_GUILD: return lang(19014);    // 帮派
    case TaskType::TYPE_BOUNTIY: return lang(19015);  // 悬赏
    case TaskType::TYPE_POWER: return lang(71015);    // 体力
    }
    return "";
}

bool isDaily(TaskType type) { return type >= TaskType::TYPE_DAILY; }
bool checkIsMainTask(int taskId) { return typeOf(taskId) == TaskType::TYPE_MAIN; }
bool isTaskChapter(int taskId) { return conf::chapter().find(taskId); }

bool isLevelMainTask(int taskId) {
    const TaskAccept* accepted = moduleInfo<TaskInfo>().getAccept(taskId);
    if (!accepted || !checkIsMainTask(taskId) || accepted->contentList.empty()) return false;
    return accepted->contentList.front().contentType == EVENT_LEVEL;
}

// Least answer: nothing pursues quests yet.
void gotoTask(int) { say(LANG_FUNC_NOT_OPEN); }
bool gotoMonsterOnHook() { return false; }

}

// Least answer: there is no window of quests yet.
void Task::openTaskUI(std::optional<int>) { say(LANG_FUNC_NOT_OPEN); }
