#pragma once

#include "core/frames/TabFrame.h"

// The window of the factions: officers, the land, military rank, talents.
class UnionUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow(const std::string& pageName);
    void selectUI(std::string_view pageName) { choosePage(std::max(1, tabIndex(std::string(pageName)))); }

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
    void addEvents() override;
};

// The rankings of the war: today's, this week's and last week's.
class UnionRankHallUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow(const std::string& pageName);

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
    void onHide() override;
};
