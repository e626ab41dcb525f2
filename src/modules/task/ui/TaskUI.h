#pragma once

#include "config/TaskDefine.h"
#include "core/base/Panel.h"
#include "core/ui/TableView.h"

// The daily kinds of quests as cards side by side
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
