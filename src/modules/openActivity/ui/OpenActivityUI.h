/*
 * Gives the shared FrameOfOpenActivity window its own list of tabs and its own events.
 */
#pragma once

#include "core/frames/FrameOfOpenActivity.h"

class OpenActivityUI : public FrameOfOpenActivity {
public:
    using FrameOfOpenActivity::FrameOfOpenActivity;

private:
    std::vector<TabInfo> getTabInfos() override;
    void addEvents() override;
};
