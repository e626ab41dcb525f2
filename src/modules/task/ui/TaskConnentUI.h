#pragma once

#include "core/ui/TableView2.h"
#include "modules/task/Task.h"
#include "modules/task/ui/TaskDetails.h"

// The page of the quest window: all quests in three folding groups, and the details of the selected one.
class TaskConnentUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int taskId);

private:
    struct Header;
    struct Row;

    void build() override;
    void updateUIInfo(const Event::TaskUpdate& update);
    void selectFirst();
    void select(const TaskRow* wanted);
    void selectIfListed(const TaskRow* wanted);
    void showList(int openGroup);
    void showHeader(DisplayObject& cell, int group);
    void showRow(DisplayObject& cell, RowPlace place);
    void showDetails();
    void onTouchItem(RowPlace place);
    const TaskListRow* selected() const;

    Child<TableView2> tbList{this, "tbList"};
    Child<Button> btnDaily{this, "btnDaily"};
    Child<Control> bg{this, "bg"}, mid{this, "mid"};
    Child<Label> lblNone{this, "lblNone"};

    std::vector<TaskListGroup> groups_;
    int curSelectId1_ = 1, curSelectId2_ = 1;  // the group, and the row in it; both from 1
};
