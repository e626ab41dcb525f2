#pragma once

#include "core/frames/TracePanel.h"
#include "core/ui/ListView.h"

// The list of bosses. It replaces the quest panel on the map from which players walk to them.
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
