#pragma once

#include "core/frames/TabFrame.h"
#include "modules/festivalActivity/FestivalTabs.h"

// The festival's window: a tab for each of its activities that is on.
class FestivalUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    std::string currentActivity() const;  // whose page it shows

private:
    void build() override;
    std::vector<TabCnf> getTabList() override;
    void addEvents() override;
    std::string getUITitle() override { return FestivalActivity::isNewYear() ? " " : usualTitle_; }  // it hangs there
    void setPageVisible(int index, bool visible, const std::any& argument) override;
    void begin();
    void refreshTabs();
    void beginDay();
    void onClosed(const Event::FestivalActivityClosed& closed);

    Child<DisplayObject> FrameNianshou{this, "FrameNianshou"};  // hangs over it in the days of the new year
    std::string usualTitle_;
};
