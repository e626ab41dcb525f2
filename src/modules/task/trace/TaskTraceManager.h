#pragma once

#include "core/base/Motion.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/task/trace/TaskRows.h"

// The player's quests at the left edge. During the first chapters, a card shows the main quest instead.
class TaskTraceManager : public HudPiece {
public:
    void build() override;
    void refresh() override;

    Control* getTaskItem(int taskId) const;
    void removeTaskGuideArrow();

private:
    void listenToQuests();
    void zoomTask(bool show, Motion how);

    void updateTask();
    void updateTaskList();
    void onTaskUpdateHandler(int taskId);
    void jumpTaskItem(int taskId);
    TraceRow* firstRow() const;

    void onCheckMainTaskGuide();
    bool checkPreOtherMainTaskGuide() const;
    void doOtherMainTaskGuide();  // points at the main quest
    void pointAt(Control& quest, int guideId);
    void endNeedlessGuide();

    Child<Control> task{this, "lefttask/task"}, taskTitle{this, "lefttask/task/taskTitle"};
    Child<Label> lblTitle{this, "lefttask/task/taskTitle/lblTitle"};
    // taskzoomshow hides the panel, taskzoomhide shows it again
    Child<Button> taskzoomshow{this, "lefttask/task/taskzoomshow"}, taskzoomhide{this, "lefttask/taskzoomhide"};
    Child<ListView> list{this, "lefttask/task/list"};
    Child<Control> chapter{this, "lefttask/task/chapter"};

    std::optional<bool> isTaskShow_;
    // The main quest needed a higher level: once the player has it, the quest is highlighted until he taps it.
    bool hasWaitedForLevel_ = false;
    bool isFirstUpdate_ = true;
    bool isBrowsed_ = false;             // the player has scrolled the list, and hasn't tapped a quest since
    std::optional<int> broughtForward_;  // the latest main quest that has replaced an activity's panel
};
