#pragma once

#include "core/frames/TabFrame.h"

// The activity hall: the daily activities, the battlefields, and the week's timetable.
class PlayHallUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;

private:
    std::string getUITitle() override;
    std::vector<TabCnf> getTabList() override;
    void addEvents() override;
};
