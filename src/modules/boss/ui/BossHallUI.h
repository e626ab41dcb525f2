/*
 * Tabbed window that gives its base class the title, tabs and events.
 */
#pragma once

#include "core/frames/TabFrame.h"

class BossHallUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;

private:
    std::string getUITitle() override;
    std::vector<TabCnf> getTabList() override;
    void addEvents() override;
};
