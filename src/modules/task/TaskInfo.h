#pragma once

#include "config/TaskDefine.h"
#include "core/Kept.h"
#include "protocol/TaskProtocol.h"

#include <map>
#include <set>

// The player's quests from the server, and the one that continues automatically.
class TaskInfo : public NewAtLogin {
public:
    void reset();

    // ---- quests that the player can accept, and accepted ones
    const std::map<int, TaskTrigger>& getTriggerList() const { return triggerList_; }
    const std::map<int, TaskAccept>& getAcceptList() const { return acceptList_; }
    const TaskTrigger* getTrigger(int taskId) const;  // null unless the player can accept it
    const TaskAccept* getAccept(int taskId) const;
    // Quests that are accepted from this NPC, or handed in here.
    std::set<int> getNpcTask(int mapId, int npcId) const;

    // Unknown quests are ignored.
    void setTrigger(const TaskTrigger& trigger);
    void setAccept(const TaskAccept& accepted);
    void updateAccept(int taskId, bool isFinish, const std::vector<TaskContent>& goals);
    void removeTrigger(int taskId) { triggerList_.erase(taskId); }
    void removeAccept(int taskId);               // with an effect and a sound
    void keepOnly(const std::set<int>& listed);  // others may have ended while the connection was lost

    // ---- the main line
    std::optional<int> getMainTaskId() const { return mainTaskId_; }  // the accepted main quest
    // the accepted main quest, or else the last that was accepted
    std::optional<int> getCurMainTaskId() const { return curMainTaskId_; }
    const TaskAccept* getMainTask() const { return mainTaskId_ ? getAccept(*mainTaskId_) : nullptr; }
    bool isInChapter1LastTask() const;

    // ---- pursuing
    std::optional<int> getDoingTaskId() const;
    bool isAutoNext() const { return isAutoNext_; }  // a quest continues as soon as nothing prevents it
    // the quest that continues; none: the pursued quest, or else the main quest
    std::optional<int> nextTaskId() const { return nextTaskId_; }
    void setAutoNext(bool goesOn) {
        isAutoNext_ = goesOn;
        nextTaskId_.reset();
        if (goesOn) hasOtherPlans = false;
    }
    void setNextTaskId(int taskId) {
        isAutoNext_ = true;
        nextTaskId_ = taskId;
    }
    int pageShownFor() const { return pageShownFor_; }  // the quest whose page the player has seen; 0: none
    void setPageShownFor(int taskId) { pageShownFor_ = taskId; }
    bool getBSJCollectOver() const { return isBSJCollectOver_; }  // the player has pulled the sword out of the stone
    void setBSJCollectOver(bool isOver) { isBSJCollectOver_ = isOver; }
    bool getChapterAwardUIOpen() const { return chapterAwardUIOpen_; }           // the reforged sword was presented
    void setChapterAwardUIOpen(bool wasSeen) { chapterAwardUIOpen_ = wasSeen; }  // opens no window

    // ---- places for auto-fight
    const MonsterGuajiRow* getMonsterOnHookConfig() const;  // a random place for the player's level
    static bool hasMonsterOnHookConfig();

    // The player has sent the hero elsewhere since the main quest last went on. It waits, also after a presentation.
    bool hasOtherPlans = false;

    bool isInit = false;                 // the next list is the first in this connection
    bool isStaminaTaskActivate = false;  // the stamina quest is open today

    // The next arrow at the main quest doesn't come, because the player does something else.
    void skipGuide() { skipsGuide_ = true; }
    void allowGuide() { skipsGuide_ = false; }
    bool takeSkippedGuide() { return std::exchange(skipsGuide_, false); }  // true: this arrow is the skipped one

private:
    std::map<int, TaskTrigger> triggerList_;
    std::map<int, TaskAccept> acceptList_;
    void setMainTask(std::optional<int> taskId);
    std::optional<int> mainTaskId_, curMainTaskId_, nextTaskId_;
    int pageShownFor_ = 0;
    bool isAutoNext_ = false, isBSJCollectOver_ = false, chapterAwardUIOpen_ = false, skipsGuide_ = false;
};

inline TaskInfo& taskInfo() { return kept<TaskInfo>(); }
