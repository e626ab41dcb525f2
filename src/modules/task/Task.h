#pragma once

#include "core/managers/UIManager.h"
#include "modules/task/DailyTasks.h"
#include "modules/task/TaskLogic.h"
#include "qkgame/WorldNeeds.h"

// The state of an accepted quest before a change. All fields are empty if it wasn't accepted.
struct PreTask {
    std::optional<bool> isFinish = {};
    std::optional<int> cycle = {};
    std::optional<std::int64_t> autoTime = {};
};

namespace Event {
// Closes the sword pool's window: the player has set out for a daily quest, or opened the quiz.
struct CloseSwordPoolUI {};
struct TaskUpdate {
    // The quests that have changed, with their state before. No value: that state isn't known.
    std::map<int, std::optional<PreTask>> preTaskList = {};
    TaskUpdateSource source{};
    bool isAccept = false, isSubmit = false;
    bool isInit = false;  // the first list in this connection
};
struct TaskUIRefresh {  // a kind of daily quests has changed
    TaskType taskType;
};

// For the quest panel on the main screen: this quest has changed.
struct TaskTraceUpdate {
    int taskId;
};
// Scrolls to this quest, which was just accepted or finished.
struct TaskTraceJumpItem {
    int taskId;
};
// The sword pool's next prize, which the quest panel shows, may have changed.
struct TaskListRefresh {};
struct TriggleMainTaskGuide {};  // shows the arrow at the main quest
struct StopMainTaskGuide {};     // removes it
}

namespace Task {

bool hasTaskUI();                                 // the player may open the quest window
bool openTaskUI(std::optional<int> taskId = {});  // or says why it can't, and returns false
bool goOnWithQuests();  // opens the quest window, or continues the main quest if that window isn't available yet
bool gotoNpc(int mapId, int npcId, int taskId);  // to talk about that quest; false: an id is 0
NpcStatus getNpcStatus(int npcId);               // on the current map
bool isMainChapter();                            // the main quest belongs to one of the first chapters
// For the mount's advance dungeon: the advance dungeon that the main quest needs, which is entered instead.
std::optional<int> getGuideAdvanceDupId(int dupId);

void showTaskFinishEffect();

}

SCREEN(TaskWindowUI, int taskId);  // 0: no quest in particular
SCREEN(DailyTaskWindowUI);
SCREEN(TaskSubmitUI, std::vector<int> taskIds);  // the quests of one NPC
SCREEN(TaskChapterUI, int chapterId);
SCREEN(SongUI, int songId);

namespace TaskInterface {
inline void selectTaskUITabByTaskID(int taskId) { uiManager().openUI(Screen::TaskWindowUI, taskId); }
}
