#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/task/trace/TaskRows.h"

// The player's quests at the left edge, with their goals; during the first chapters a card of the main quest instead. A
// tap sends him on his way. It can be pushed aside, and points at the main quest when that waits for him.
class TaskTraceManager : public HudPiece {
public:
    void build() override;
    void refresh() override;

    Control* getTaskItem(int taskId) const;
    void removeTaskGuideArrow();

private:
    void listenToQuests();
    void zoomTask(bool show, bool animated);

    void updateTask();
    void updateTaskList();
    void onTaskUpdateHandler(int taskId);
    void jumpTaskItem(int taskId);
    TraceRow* firstRow() const;

    void onCheckMainTaskGuide();
    bool checkPreOtherMainTaskGuide() const;
    void doOtherMainTaskGuide();
    void pointAt(const Control& quest, int guideId);
    void endNeedlessGuide();

    Child<Control> task{this, "lefttask/task"}, taskTitle{this, "lefttask/task/taskTitle"};
    Child<Label> lblTitle{this, "lefttask/task/taskTitle/lblTitle"};
    Child<Button> taskzoomshow{this, "lefttask/task/taskzoomshow"}, taskzoomhide{this, "lefttask/taskzoomhide"};
    Child<ListView> list{this, "lefttask/task/list"};
    Child<Control> chapter{this, "lefttask/task/chapter"};

    std::optional<bool> isTaskShow_;
    bool hasWaitedForLevel_ = false;  // the main quest has; the next one then asks for attention until it is tapped
    bool isFirstUpdate_ = true;
};
