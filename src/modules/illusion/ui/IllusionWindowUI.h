/*
 * Adapts the general tab frame to illusions by overriding its hooks for the tabs, title and
 * events, and shows gold and bindGold with any tab.
 */
#pragma once

#include "core/frames/TabFrame.h"
#include "modules/illusion/IllusionInfo.h"

// The illusions of all growth lines.
class IllusionWindowUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow(MountType type);

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
    void addEvents() override;
    void onTabChosen(const TabCnf&) override { refreshCoinBar({"gold", "bindGold"}); }
};
