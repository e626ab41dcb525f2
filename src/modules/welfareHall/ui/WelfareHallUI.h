#pragma once

#include "core/utils/Lang.h"
#include "modules/master/NewDay.h"
#include "modules/welfareHall/WelfareHall.h"

// Without a page's name, the hall opens at the first tab with something to take, or at the notice.
class WelfareHallUI : public FrameOfOpenActivity {
public:
    using FrameOfOpenActivity::FrameOfOpenActivity;

    void onShow(const std::string& pageName) {
        constexpr int textWelfareHall = 100449;
        setTitle(lang(textWelfareHall));
        bool showsNotice = pageName.empty() && !welfarePages().isAnyRed();
        FrameOfOpenActivity::onShow(showsNotice ? "updateNotice" : pageName);
    }

private:
    std::vector<TabInfo> getTabInfos() override { return welfarePages().tabs(); }
    void addEvents() override {
        listen<Event::PassDay>([this](const auto&) { updateTabList(false); });  // some pages are open on certain days
    }
};
