#pragma once

#include "core/frames/TracePanel.h"
#include "core/ui/ListView.h"

// Stands in the quests' place in the middle map. A tap on a boss walks the player to it; its button flies him back to
// the capital.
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
