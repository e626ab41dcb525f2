#pragma once

#include "core/frames/TracePanel.h"
#include "core/ui/ListView.h"

// Replaces the list of quests on the middle map.
class CrossServerBossListUI : public TracePanel {
public:
    using TracePanel::TracePanel;
    void onShow();

private:
    void build() override;
    void refreshList();

    Child<ListView> tbList{this, "panel/tbList"};
    Child<Button> btnHelp{this, "panel/btnHelp"}, btnQuit{this, "btnQuit"};
};
