#pragma once

#include "core/frames/TabFrame.h"

// Four tabs share one page, AtlasUI. The window opens on the first tab with a card that can be upgraded.
class AtlasWindowUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow();

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
    void addEvents() override;
};
