/*
 * Keeps the offered and the accepted quests by id and tracks which accepted quest is the main one.
 * The setters admit only quests with a row in conf::task(), so the lookups with at() rely on that
 * row. Apart from reset(), the main quest changes through setMainTask, which also copies its id to
 * the master's state. The pursued quest isn't stored here but read from pursuits().
 */
#include "modules/task/TaskInfo.h"

#include "config/ItemRow.h"
#include "core/utils/Random.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/task/Task.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/Pursuits.h"

// After a reconnect, the player continues what he was doing.
void TaskInfo::reset() {
    if (master().login().isReconnecting()) return;
    // The assignment below puts all fields back to their defaults, so this one is carried across
    // it.
    bool skipsGuide = skipsGuide_;
    *this = TaskInfo();
    // This copy lies outside the object, where the assignment doesn't reach it.
    master().state().mainTaskId = 0;
    skipsGuide_ = skipsGuide;
}

const TaskTrigger* TaskInfo::getTrigger(int taskId) const { return findIn(triggerList_, taskId); }

const TaskAccept* TaskInfo::getAccept(int taskId) const { return findIn(acceptList_, taskId); }

// A quest that is in both lists and starts and ends at this NPC appears once, because the result
// is a set.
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
    if (TaskLogic::checkIsMainTask(accepted.taskId)) setMainTask(accepted.taskId);
}

void TaskInfo::updateAccept(int taskId, bool isFinish, const std::vector<TaskContent>& goals) {
    // Without this check, operator[] would create an empty entry for a quest that wasn't accepted.
    if (!getAccept(taskId)) return;
    TaskAccept& accepted = acceptList_[taskId];
    accepted.isFinish = isFinish;
    // Goals are matched by id, and those that the update doesn't name stay. With goals 1 and 2
    // stored, an update with 2 and 3 replaces 2, appends 3 and leaves 1.
    for (const TaskContent& goal : goals) {
        auto* known = findIn(accepted.contentList, goal.id, &TaskContent::id);
        if (!known) accepted.contentList.push_back(goal);
        else *known = goal;
    }
}

void TaskInfo::removeAccept(int taskId) {
    // Removing a quest that isn't in the list ends here, without effect or sound.
    if (acceptList_.erase(taskId) == 0) return;
    if (TaskLogic::checkIsMainTask(taskId)) {
        setMainTask({});
        // If several main quests remain, the one with the highest id wins, because the map is
        // ordered by id.
        for (const auto& [otherId, other] : acceptList_) {
            if (TaskLogic::checkIsMainTask(otherId)) setMainTask(otherId);
        }
    }
    Task::showTaskFinishEffect();
}

void TaskInfo::keepOnly(const std::set<int>& listed) {
    std::erase_if(triggerList_, [&listed](const auto& trigger) { return !listed.contains(trigger.first); });
    std::erase_if(acceptList_, [&listed](const auto& accepted) { return !listed.contains(accepted.first); });
    if (mainTaskId_ && !getAccept(*mainTaskId_)) setMainTask({});
    std::optional<int> doing = getDoingTaskId();
    if (!doing || listed.contains(*doing)) return;
    pursuits().endQuest(*doing);
    // This also clears hasOtherPlans and a chosen next quest.
    if (TaskLogic::checkIsMainTask(*doing)) setAutoNext(true);  // the quest ended while the connection was lost
}

void TaskInfo::setMainTask(std::optional<int> taskId) {
    mainTaskId_ = taskId;
    // After quest 5 and then none, mainTaskId_ is empty, this field is still 5 and the master's
    // state holds 0.
    if (taskId) curMainTaskId_ = taskId;
    master().state().mainTaskId = taskId.value_or(0);
}

bool TaskInfo::isInChapter1LastTask() const {
    return mainTaskId_ == TaskDefine::CHAPTER1_LAST_TASK_ID && master().getCurMapId() == TaskDefine::CHAPTER1_MAP_ID;
}

std::optional<int> TaskInfo::getDoingTaskId() const {
    const Pursuit* at = pursuits().current();
    // A pursuit with questId 0 belongs to no quest.
    return at && at->questId ? std::optional(at->questId) : std::nullopt;
}

bool TaskInfo::hasMonsterOnHookConfig() { return !conf::autoFightSpots(master().attributes().level).empty(); }

const MonsterGuajiRow* TaskInfo::getMonsterOnHookConfig() const {
    std::vector<const MonsterGuajiRow*> places = conf::autoFightSpots(master().attributes().level);
    // With three places the bounds are 0 and 2. An empty list must be caught first, since its
    // upper bound would be -1.
    return places.empty() ? nullptr : places[std::size_t(dice().between(0, int(places.size()) - 1))];
}
