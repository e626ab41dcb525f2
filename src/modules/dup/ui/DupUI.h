#pragma once

#include "core/frames/TabFrame.h"

// The window of the dungeons for a single player: a tab for each kind that is open to him. Features add the pages
// (DupPages.h).
class DupUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow(const std::string& pageName);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

    void showDupByType(const std::string& pageName);   // does nothing if there is no such tab
    Panel* getCom(const std::string& pageName) const;  // nullptr: the page wasn't shown yet

private:
    std::vector<TabCnf> getTabList() override;
    std::string getUITitle() override;
    void onTabChosen(const TabCnf& tab) override;
    void onHide() override;
    void setDupPageOpenState();

    std::map<std::string, WeakRef<Panel>> shownPages_;
};
