#pragma once

#include "core/frames/TabFrame.h"
#include "modules/illusion/IllusionInfo.h"

// The window for the illusions of all growth lines that have some. It has a tab for each line, and they share one page.
class IllusionWindowUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow(MountType type);

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
    void addEvents() override;
    void tabChosen(const TabCnf&) override { refreshCoinBar({"gold", "bindGold"}); }
};
