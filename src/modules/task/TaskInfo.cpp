#include "modules/task/TaskInfo.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/utils/Random.h"
#include "modules/master/Master.h"
#include "modules/task/Task.h"
#include "protocol/PlayerProtocol.h"

void TaskInfo::reset() {
    bool skipsGuide = stopGuideMainTaskOneTime;
    *this = TaskInfo();
    stopGuideMainTaskOneTime = skipsGuide;
}

// ---- the two lists

const TaskTrigger* TaskInfo::getTrigger(int taskId) const {
    auto found = triggerList_.find(taskId);
    return found == triggerList_.end() ? nullptr : &found->second;
}

const TaskAccept* TaskInfo::getAccept(int taskId) const {
    auto found = acceptList_.find(taskId);
    return found == acceptList_.end() ? nullptr : &found->second;
}

std::set<int> TaskInfo::getNpcTask(int mapId, int npcId) const {
    std::set<int> tasks;
    for (const auto& [taskId, trigger] : triggerList_) {
        const TaskRow& row = conf::task().at(taskId);
        if (row.start_npc_scene == mapId && row.start_npc == npcId) tasks.insert(taskId);
    }
    for (const auto& [taskId, accepted] : acceptList_) {
        const TaskRow& row = conf::task().at(taskId);
        if (row.end_npc_scene == mapId && row.end_npc == npcId) tasks.insert(taskId);
    }
    return tasks;
}

static bool isKnownTask(int taskId) {
    if (!conf::task().find(taskId)) warnOnce("no quest " + std::to_string(taskId));
    return conf::task().find(taskId);
}

void TaskInfo::setTrigger(const TaskTrigger& trigger) {
    if (isKnownTask(trigger.taskId)) triggerList_[trigger.taskId] = trigger;
}

void TaskInfo::setAccept(const TaskAccept& accepted) {
    if (!isKnownTask(accepted.taskId)) return;
    acceptList_[accepted.taskId] = accepted;
    if (TaskLogic::checkIsMainTask(accepted.taskId)) mainTaskId_ = curMainTaskId_ = accepted.taskId;
}

void TaskInfo::updateAccept(int taskId, bool isFinish, const std::vector<TaskContent>& goals) {
    if (!getAccept(taskId)) return;
    TaskAccept& accepted = acceptList_[taskId];
    accepted.isFinish = isFinish;
    for (const TaskContent& goal : goals) {
        auto known = std::ranges::find(accepted.contentList, goal.id, &TaskContent::id);
        if (known == accepted.contentList.end()) accepted.contentList.push_back(goal);
        else *known = goal;
    }
}

void TaskInfo::removeAccept(int taskId) {
    if (acceptList_.erase(taskId) == 0) return;
    if (TaskLogic::checkIsMainTask(taskId)) {
        mainTaskId_.reset();
        for (const auto& [otherId, other] : acceptList_) {
            if (TaskLogic::checkIsMainTask(otherId)) mainTaskId_ = curMainTaskId_ = otherId;
        }
    }
    Task::showTaskFinishEffect();
}

// ---- the main line

bool TaskInfo::isInChapter1LastTask() const {
    return mainTaskId_ == TaskDefine::CHAPTER1_LAST_TASK_ID && master().getCurMapId() == TaskDefine::CHAPTER1_MAP_ID;
}

// ---- where he could fight by himself

static std::vector<const MonsterGuajiRow*> placesForHisLevel() {
    std::vector<const MonsterGuajiRow*> places;
    std::int64_t level = master().attributes().level;
    for (const MonsterGuajiRow& row : conf::monster_guaji().rows()) {
        if (row.grade_mix <= level && level <= row.grade_max) places.push_back(&row);
    }
    return places;
}

const MonsterGuajiRow* TaskInfo::getMonsterOnHookConfig() const {
    std::vector<const MonsterGuajiRow*> places = placesForHisLevel();
    return places.empty() ? nullptr : places[std::size_t(dice().between(0, int(places.size()) - 1))];
}

std::vector<int> TaskInfo::getMonsterOnHookMaps() const {
    std::vector<int> maps;
    for (const MonsterGuajiRow* place : placesForHisLevel()) maps.push_back(place->mapid);
    return maps;
}
