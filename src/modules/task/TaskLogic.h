#pragma once
// Questions to the quests, their wording, and how the player pursues them by himself.

#include "modules/task/TaskInfo.h"

struct SceneNpc;

struct TaskGoalText {
    std::string text;          // markup, with the progress
    bool canGetAward = false;  // it is done; a main quest only counts as done at its NPC
};

namespace TaskLogic {

// ---- questions (TaskLogic.cpp)
std::vector<int> getList();  // all that he has or can have: main quests first, then branch quests, then the rest
bool checkIsMainTask(int taskId);
bool isLevelMainTask(int taskId);  // an accepted main quest whose goal is a level
bool isTaskChapter(int taskId);
std::optional<int> getCurTaskChapterId();
const SceneNpc* getNpcConfig(int mapId, int npcId);  // null, and one line in the log, where there is none

// ---- wording (TaskTexts.cpp)
std::string getTypeName(TaskType type);
std::string getName(int taskId);  // of a daily kind with its cycle
std::string getDescription(int taskId);
TaskGoalText getContent(int taskId);
std::string getDailyContent(int taskId);    // the goal of its present cycle
std::string numToStr(std::int64_t number);  // 25000 is 2万
std::pair<int, int> getKillLevel(int target);

// ---- pursuing (AutoTask.cpp)
void gotoTask(int taskId);
void checkAutoNext();       // in each frame: pursues the present quest, if it may go on and nothing holds it up
void openNoPageAfterHis();  // he has opened a window himself
void checkFreeAutoTask();   // in each frame: who has rested for long in the first chapters is led on
bool isAtMainTask();        // he walks or fights for it
void checkTalkNpc(int npcId, int comesFor);  // a quest, or 0
void walkToNpc(int mapId, int npcId);
// No way leads out of a dungeon, a battle or a boss's lair: there he fights on. Nor may he leave a lady alone.
bool mayLeaveOrSay(int mapId);
bool hunt(int monsterTid, int mapId, Vec2 place);  // he goes there for them. False: he has heard why he can't
bool gotoMonsterOnHook();                          // to those of his level. False: there are none
void enterDup(int dupId);
void removeCollectDropHpBar();  // he has gathered something
bool checkBSJCollectOver();     // the main line waits for the sword from the stone

// ---- what happens in the course of a main quest (TaskGuides.cpp)
float checkGuide(int taskId, bool submitted, bool finished);  // gives the seconds that its verses take
// The guide's place is forgotten with the connection. The window to which his quest leads points again, as it does for
// whoever has just been sent there.
void resumeGuide();
void noteAnnouncement(int taskId, bool submitted, bool finished);  // before it has its turn
void repeatAnnouncement();
bool isMomentOf(GuideMoment mode, bool submitted, bool finished);

// ---- the awards of a quest that was handed in (AwardFlights.cpp)
void flySubmitAward(const TaskAccept& handedIn);
void flySubmitAwardCenter(const TaskAccept& handedIn);
bool isFlySubmitAward(int itemTId);

}
