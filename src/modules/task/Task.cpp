/*
 * Opens the quest windows, starts the walk to a quest's NPC and answers other features' questions
 * about quests. It keeps no state of its own: quests are read from taskInfo(), and a walk is
 * handed to pursuits(). One gate serves both hasTaskUI and openTaskUI, so the two agree on whether
 * the window is available.
 */
#include "modules/task/Task.h"

#include "core/managers/AudioEngineManager.h"
#include "modules/dup/DupDefine.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/Master.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/trace/TaskRows.h"
#include "modules/task/ui/TaskDetails.h"
#include "qkgame/Pursuits.h"

static Gate gateOfTaskUI() { return Gate().entry(ENTRY_PLAY_TASK_DAILY).func(DAILY_TASK); }

bool Task::hasTaskUI() { return gateOfTaskUI().ok(); }

bool Task::openTaskUI(std::optional<int> taskId) {
    if (!gateOfTaskUI().checkOrSay()) return false;
    // The bounty replaces the finished daily quest in the daily window. The other window doesn't list it.
    if (taskId == TaskDefine::BOUNTIY_TASK_ID) uiManager().openUI(Screen::DailyTaskWindowUI);
    else uiManager().openUI(Screen::TaskWindowUI, taskId.value_or(0));
    return true;
}

bool Task::goOnWithQuests() {
    std::optional<int> mainQuest = taskInfo().getMainTaskId();
    // Without a main quest, openTaskUI runs even if the gate is shut, so that the player is told
    // why.
    if (hasTaskUI() || !mainQuest) return openTaskUI();
    uiManager().closeWindows();
    followTraceEntry(*mainQuest);
    return true;
}

bool Task::gotoNpc(int mapId, int npcId, int taskId) {
    if (mapId == 0 || npcId == 0) return false;
    pursuits().begin({.questId = taskId, .goOn = [=] { TaskLogic::walkToNpc(mapId, npcId); }});
    closeQuestWindows();
    return true;
}

// A quest that the NPC only offers gives no mark.
NpcStatus Task::getNpcStatus(int npcId) {
    NpcStatus status = NPC_STATUS_NIL;
    for (int taskId : taskInfo().getNpcTask(master().getCurMapId(), npcId)) {
        const TaskAccept* accepted = taskInfo().getAccept(taskId);
        // If the NPC has several accepted quests, the status with the highest enum value wins, so
        // the order of NpcStatus is the order of precedence.
        if (accepted) status = std::max(status, accepted->isFinish ? NPC_STATUS_FINISH : NPC_STATUS_ACCEPT);
    }
    return status;
}

bool Task::isMainChapter() { return TaskLogic::getCurTaskChapterId().has_value(); }

std::optional<int> Task::getGuideAdvanceDupId(int dupId) {
    const TaskAccept* main = taskInfo().getMainTask();
    bool asksForOne = main && !main->isFinish && main->asksFor(EVENT_DUP_ADVANCE);
    // Past this line main isn't null, which the next line relies on.
    if (dupId != DupDefine::DUP_ID_ADVANCE_RIDE || !asksForOne) return {};
    return main->goal()->target;
}

void Task::showTaskFinishEffect() {
    constexpr int finishEffect = 34209;
    // Without a figure there is no sound either.
    if (!sceneProxy().getPlayerFigure()) return;
    sceneProxy().playerShowEffect(finishEffect);
    audioEngineManager().playEffect(Sound::QUEST_DONE);
}
