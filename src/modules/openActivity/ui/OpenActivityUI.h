#pragma once

#include "core/frames/FrameOfOpenActivity.h"

// The window of the opening week.
class OpenActivityUI : public FrameOfOpenActivity {
public:
    using FrameOfOpenActivity::FrameOfOpenActivity;

private:
    std::vector<TabInfo> getTabInfos() override;
    void addEvents() override;
};
