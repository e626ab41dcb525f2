#pragma once

#include "core/frames/TracePanel.h"
#include "core/ui/ListView.h"

// Replaces the quest panel on the map from which players walk to the bosses.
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
