#pragma once

#include "core/frames/TabFrame.h"
#include "modules/mount/MountLogic.h"

// The window of the growth lines. The close button asks first during an automatic run, and warns of a blessing that
// will expire.
class MountUI : public FrameBigTabUI {
public:
    using FrameBigTabUI::FrameBigTabUI;
    void onShow(const std::string& funStr);

private:
    void build() override;
    std::vector<TabCnf> getTabList() override;
    void addEvents() override;
    void onTabChosen(const TabCnf&) override { onUpdateTabs(); }
    void onUpdateTabs();
    void closeGuarded();

    Child<Button> close{this, "top/close"};
};
