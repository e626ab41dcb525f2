/*
 * Declares the race's side panel, which builds on TracePanel for sliding in and out and adds the
 * maze's own buttons, labels and list.
 */
#pragma once

#include "core/frames/TracePanel.h"
#include "core/ui/Helpers.h"
#include "modules/maze/MazeInfo.h"

class MazeTraceUI : public TracePanel {
public:
    explicit MazeTraceUI(Skin skin) : TracePanel(std::move(skin), {"activeCom", "activeCom/hide", "trace"}) {}
    void onShow();

private:
    void build() override;
    void refresh();
    void askToLeave();

    Child<Button> exit{this, "activeCom/exit"}, help{this, "activeCom/help"}, rank{this, "activeCom/rank"};
    Child<Label> txttime{this, "activeCom/txttime"}, txtFinishDegree{this, "activeCom/txtFinishDegree"};
    Child<ListView> ranklist{this, "activeCom/ranklist"};
    /* The runners now in ranklist, compared with the latest data to avoid needless refills. */
    std::vector<MazeRunner> shown_;
};
