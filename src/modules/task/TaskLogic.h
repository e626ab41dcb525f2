#pragma once

#include "modules/task/TaskInfo.h"
#include "platform/base/Geometry.h"

struct SceneNpc;

struct TaskGoalText {
    std::string text;          // markup, including the progress
    bool canGetAward = false;  // never for a main quest that is handed in to an NPC
};

namespace TaskLogic {

// ---- queries (TaskLogic.cpp)
std::vector<int> getList();  // all accepted and offered quests: main quests first, then branch quests, then the others
bool checkIsMainTask(int taskId);
bool isLevelMainTask(int taskId);  // an accepted main quest whose goal is a level
bool isTaskChapter(int taskId);    // a main quest of the first chapters
std::optional<int> getCurTaskChapterId();
const SceneNpc* getNpcConfig(int mapId, int npcId);  // null and a warning if there is none

// ---- texts (TaskTexts.cpp)
std::string getTypeName(TaskType type);
std::string getName(int taskId);  // for daily quests with the round, such as 3/10
std::string getDescription(int taskId);
TaskGoalText getContent(int taskId);
std::string getDailyContent(int taskId);       // the goal of the current cycle
std::string numToStr(std::int64_t number);     // 25000 is 2万
std::pair<int, int> getKillLevel(int target);  // the monsters' lowest and highest level

// ---- pursuing (AutoTask.cpp)
void gotoTask(int taskId);
void checkAutoNext();   // in each frame: pursues the current quest, if it may continue and nothing prevents it
void cancelNextPage();  // the player has opened a window himself: the quest doesn't open its page after that
// in each frame: continues the main quest if the player was idle for long in the first chapters
void checkFreeAutoTask();
bool isAtMainTask();                         // the player is walking or fighting for the main quest
void checkTalkNpc(int npcId, int comesFor);  // comesFor: the pursued quest, or 0
void walkToNpc(int mapId, int npcId);
bool mayLeaveOrSay(int mapId);
// Goes there and fights these monsters. False: a message says why not.
bool hunt(int monsterTid, int mapId, Vec2 place);
bool gotoMonsterOnHook();  // fights monsters of the player's level. False: there are none
void enterDup(int dupId);
void removeCollectDropHpBar();  // after gathering; remembers a gathered sword
bool checkBSJCollectOver();     // true: the next quest waits until the player's figure holds that sword

// ---- the events of main quests (TaskGuides.cpp)
float checkGuide(int taskId, GuideMoment now);  // starts the events; returns the song's seconds
// Restores the guide's step, which is lost with the connection, from the quest's progress.
void resumeGuide();
void noteAnnouncement(int taskId, GuideMoment now);
bool isGuidedToItsGoal(const TaskAccept& quest);  // by the guide of the function that comes with the quest
void repeatAnnouncement();
bool isMomentOf(GuideMoment mode, GuideMoment now);
GuideMoment momentOf(bool isFinished);  // of an accepted quest

// ---- the awards of finished quests (AwardFlights.cpp)
void flySubmitAward(const TaskAccept& handedIn);
void flySubmitAwardCenter(const TaskAccept& handedIn);
bool isFlySubmitAward(int itemTId);

}
