#pragma once

#include "core/frames/TabFrame.h"
#include "modules/mount/MountLogic.h"

// The window in which the growth lines' pieces are refined: a tab for each open line, all over one page. A tab has a
// red dot while a stronger piece waits for one of its line's places.
class MountRefineUI : public FrameBigTabUI {
public:
    using FrameBigTabUI::FrameBigTabUI;
    void onShow(MountType type, int place);

private:
    std::vector<TabCnf> getTabList() override;
    void addEvents() override;
    void tabChosen(const TabCnf&) override { onUpdateTabs(); }
    void onUpdateTabs();
};
