#pragma once

#include "core/frames/TabFrame.h"

// The atlas's window. Its four tabs share one page, AtlasUI; it opens on the first one with a card that can be raised.
class AtlasWindowUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow();

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
    void addEvents() override;
};
