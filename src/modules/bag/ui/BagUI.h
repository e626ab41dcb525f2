#pragma once

#include "core/frames/TabFrame.h"

// The bag's window: four tabs that share one page.
class BagUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onPrepare() override { preparePage(getTabList().front()); }

private:
    std::string getUITitle() override;
    std::vector<TabCnf> getTabList() override;
};
