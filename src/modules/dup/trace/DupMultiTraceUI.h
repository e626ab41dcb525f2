#pragma once

#include "modules/dup/DupEvents.h"
#include "modules/dup/trace/RunPanel.h"

// The panel of a team's run. Its corner ranks the members by the damage that they have done. It redraws each second
// from what the server told last.
class DupMultiTraceUI : public RunPanel {
public:
    explicit DupMultiTraceUI(Skin skin);
    void onShow();

private:
    void build() override;
    void onExitTapped() override;
    void showConditions();
    void showRanking(const Event::MultiDamageTrace& ranking);

    bool isEnd_ = false;
};
