/*
 * Declares the festival window, a tab frame whose tabs come from the running activities and whose
 * title and banner follow the new-year season.
 */
#pragma once

#include "core/frames/TabFrame.h"
#include "modules/festivalActivity/FestivalTabs.h"

class FestivalUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    // The key of the chosen tab, or an empty string if no tab is chosen.
    std::string currentActivity() const;

private:
    void build() override;
    std::vector<TabCnf> getTabList() override;
    void addEvents() override;
    // empty around the new year, because the banner covers the title
    std::string getUITitle() override { return FestivalActivity::isNewYearSeason() ? " " : usualTitle_; }
    void setPageVisible(int index, bool visible, const std::any& argument) override;
    void showOrClose();
    void refreshTabs();
    void onNewDay();
    void onClosed(const Event::FestivalActivityClosed& closed);

    Child<DisplayObject> FrameNianshou{this, "FrameNianshou"};  // the new year's banner
    // The layout's own title, and the key of the last page that was allowed to open.
    std::string usualTitle_, shownActivity_;
};
