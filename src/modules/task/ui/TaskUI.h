#pragma once

#include "config/TaskDefine.h"
#include "core/base/Panel.h"
#include "core/ui/TableView.h"

// The daily kinds as cards side by side: how far each has come today, what it pays, and what can be done about it. The
// bounty takes the daily quest's card once that is done.
class TaskUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Card;
    void build() override;
    void chooseKinds();

    Child<TableView> tbList{this, "tbList"};
    std::vector<TaskType> kinds_;
};
