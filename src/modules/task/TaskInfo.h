#pragma once

#include "config/TaskDefine.h"
#include "core/Kept.h"
#include "protocol/TaskProtocol.h"

#include <map>
#include <set>

// The player's quests as the server has told them, and which of them goes on by itself: moduleInfo<TaskInfo>()
class TaskInfo {
public:
    void reset();

    // ---- those that he can accept, and those that he has
    const std::map<int, TaskTrigger>& getTriggerList() const { return triggerList_; }
    const std::map<int, TaskAccept>& getAcceptList() const { return acceptList_; }
    const TaskTrigger* getTrigger(int taskId) const;
    const TaskAccept* getAccept(int taskId) const;
    std::set<int> getNpcTask(int mapId, int npcId) const;  // those that he gives, and those that he takes back

    // A quest without a row is passed over.
    void setTrigger(const TaskTrigger& trigger);
    void setAccept(const TaskAccept& accepted);
    void updateAccept(int taskId, bool isFinish, const std::vector<TaskContent>& goals);
    void removeTrigger(int taskId) { triggerList_.erase(taskId); }
    void removeAccept(int taskId);             // with light and sound
    void keepOnly(const std::set<int>& told);  // those of a former connection may be over

    // ---- the main line
    std::optional<int> getMainTaskId() const { return mainTaskId_; }        // the accepted one
    std::optional<int> getCurMainTaskId() const { return curMainTaskId_; }  // or the last that was
    const TaskAccept* getMainTask() const { return mainTaskId_ ? getAccept(*mainTaskId_) : nullptr; }
    bool isInChapter1LastTask() const;

    // ---- pursuing
    std::optional<int> getDoingTaskId() const;
    // One may go on by itself, once: this one, or with 0 what he is doing or else the main one.
    std::optional<int> nextTaskId() const { return nextTaskId_; }
    void goOnWith(int taskId) { nextTaskId_ = taskId; }
    bool isAutoNext() const { return nextTaskId_.has_value(); }
    void setAutoNext(bool goesOn) { nextTaskId_ = goesOn ? std::optional(0) : std::nullopt; }
    int pageShownFor() const { return pageShownFor_; }  // the quest that has led him to a page last, or 0
    void setPageShownFor(int taskId) { pageShownFor_ = taskId; }
    bool getBSJCollectOver() const { return isBSJCollectOver_; }  // the sword is drawn, but not in his hand yet
    void setBSJCollectOver(bool isOver) { isBSJCollectOver_ = isOver; }
    bool getChapterAwardUIOpen() const { return chapterAwardUIOpen_; }  // he has seen it reforged
    void setChapterAwardUIOpen(bool wasSeen) { chapterAwardUIOpen_ = wasSeen; }

    // ---- where he could fight by himself
    const MonsterGuajiRow* getMonsterOnHookConfig() const;  // one of the places for his level, by chance
    static bool hasMonsterOnHookConfig();

    bool isInit = false;                    // the next list is the first of this connection
    bool isStaminaTaskActivate = false;     // the stamina quest is on today
    bool stopGuideMainTaskOneTime = false;  // the next arrow at the main quest is left out

private:
    std::map<int, TaskTrigger> triggerList_;
    std::map<int, TaskAccept> acceptList_;
    void setMainTask(std::optional<int> taskId);
    std::optional<int> mainTaskId_, curMainTaskId_, nextTaskId_;
    int pageShownFor_ = 0;
    bool isBSJCollectOver_ = false, chapterAwardUIOpen_ = false;
};

inline TaskInfo& taskInfo() { return moduleInfo<TaskInfo>(); }
