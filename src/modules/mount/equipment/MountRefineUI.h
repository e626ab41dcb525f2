/*
 * Opens the window on the tab of the wanted line and works out the red dots again whenever a tab
 * is chosen.
 */
#pragma once

#include "core/frames/TabFrame.h"
#include "modules/mount/MountLogic.h"

// All tabs share one page.
class MountRefineUI : public FrameBigTabUI {
public:
    using FrameBigTabUI::FrameBigTabUI;
    void onShow(const EquipRefineChoice& choice);

private:
    std::vector<TabCnf> getTabList() override;
    void addEvents() override;
    void onTabChosen(const TabCnf&) override { onUpdateTabs(); }
    void onUpdateTabs();
};
