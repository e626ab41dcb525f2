#pragma once

#include "modules/dup/DupEvents.h"
#include "modules/dup/trace/RunPanel.h"

// The trace panel of team dungeons. Its corner box ranks the members by damage.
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
