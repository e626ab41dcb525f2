/*
 * Answers questions about quests by joining the lists in taskInfo() with the configuration tables.
 * It changes no quest.
 */
#include "modules/task/TaskLogic.h"

#include "config/SceneRow.h"

namespace TaskLogic {

std::vector<int> getList() {
    std::vector<int> tasks;
    for (const auto& [taskId, trigger] : taskInfo().getTriggerList()) tasks.push_back(taskId);
    for (const auto& [taskId, accepted] : taskInfo().getAcceptList()) tasks.push_back(taskId);
    auto order = [](int taskId) {
        // Types above TYPE_DAILY are lowered to it, so they form one last group that is sorted by
        // id alone.
        return std::pair(std::min(conf::task().at(taskId).type, TaskType::TYPE_DAILY), taskId);
    };
    std::ranges::sort(tasks, {}, order);
    return tasks;
}

bool checkIsMainTask(int taskId) {
    const TaskRow* row = conf::task().find(taskId);
    return row && row->type == TaskType::TYPE_MAIN;
}

bool isLevelMainTask(int taskId) {
    const TaskAccept* accepted = taskInfo().getAccept(taskId);
    return accepted && checkIsMainTask(taskId) && accepted->asksFor(EVENT_LEVEL);
}

bool isTaskChapter(int taskId) { return conf::chapter().find(taskId); }

std::optional<int> getCurTaskChapterId() {
    std::optional<int> mainTask = taskInfo().getMainTaskId();
    if (!mainTask || !isTaskChapter(*mainTask)) return {};
    // Rows of this table are found by the main quest's id, and chapterid is a value in the row.
    return conf::chapter().at(*mainTask).chapterid;
}

const SceneNpc* getNpcConfig(int mapId, int npcId) {
    const SceneRow* map = conf::scene().find(mapId);
    const SceneNpc* npc = map ? findIn(map->npc, npcId, &SceneNpc::id) : nullptr;
    // An unknown map ends up here too, with the same warning as an unknown NPC.
    if (!npc) warnOnce("no NPC " + std::to_string(npcId) + " on map " + std::to_string(mapId));
    return npc;
}

}
