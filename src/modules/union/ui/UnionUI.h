/*
 * Declares two tabbed windows on the same base, whose overrides supply the tabs and the title.
 */
#pragma once

#include "core/frames/TabFrame.h"

class UnionUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow(const std::string& pageName);
    /* Any index below 1 becomes 1, so such a name still leads to a tab. */
    void selectUI(std::string_view pageName) { choosePage(std::max(1, tabIndex(std::string(pageName)))); }

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
    void addEvents() override;
};

class UnionRankHallUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow(const std::string& pageName);

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
    void onHide() override;
};
