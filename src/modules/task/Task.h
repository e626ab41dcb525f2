#pragma once
// What every feature may ask of quests. The record is in TaskInfo.h; questions to it, its wording and the way to a
// quest's goal in TaskLogic.h; the kinds that come back each day in DailyTasks.h.

#include "core/managers/UIManager.h"
#include "modules/task/DailyTasks.h"
#include "modules/task/TaskLogic.h"
#include "qkgame/WorldNeeds.h"

// How an accepted quest stood before a change. Of one that wasn't accepted nothing is known.
struct PreTask {
    std::optional<bool> isFinish = {};
    std::optional<int> cycle = {};
    std::optional<std::int64_t> autoTime = {};
};

namespace Event {
struct CloseSwordPoolUI {};  // the player sets out for one of the pool's goals
struct TaskUpdate {
    std::map<int, std::optional<PreTask>> preTaskList = {};  // the quests that it is about; none: nothing was kept
    TaskUpdateSource source{};
    bool isAccept = false, isSubmit = false;
    bool isInit = false;  // the first list of this connection
};
struct TaskUIRefresh {  // a daily kind has changed
    TaskType taskType;
};

// For the panel on the main screen: this quest has changed; is to be seen, as it was taken on or finished; what stands below
// the quests has changed.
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

namespace Task {

bool hasTaskUI();                                    // it has opened for him
void openTaskUI(std::optional<int> taskId = {});     // or says why not
void goOnWithQuests();                               // in that window; a newcomer goes on with his main quest
bool gotoNpc(int mapId, int npcId, int taskId);      // to speak of that quest; false: there is no such NPC
NpcStatus getNpcStatus(int npcId);                   // of the current map
bool isMainChapter();                                // the main quest is one of the first chapters
std::optional<int> getGuideAdvanceDupId(int dupId);  // the advance dungeon that the main quest asks for

void showTaskFinishEffect();

}

SCREEN(TaskWindowUI, int taskId);  // 0: none in particular
SCREEN(DailyTaskWindowUI);
SCREEN(TaskSubmitUI, std::vector<int> taskIds);  // those of one NPC
SCREEN(TaskChapterUI, int chapterId);
SCREEN(SongUI, int songId);

namespace TaskInterface {
inline void selectTaskUITabByTaskID(int taskId) { uiManager().openUI(Screen::TaskWindowUI, taskId); }
}
