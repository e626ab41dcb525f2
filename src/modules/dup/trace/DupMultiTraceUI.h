#pragma once

#include "modules/dup/DupEvents.h"
#include "modules/dup/trace/RunPanel.h"

// The panel of a team run. The box in the corner ranks the members by damage.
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
