/*
 * The window around the shop's tabs, which can be opened at a named page with an item already
 * selected.
 */
#pragma once

#include "core/frames/TabFrame.h"
#include "modules/shop/Shop.h"

class ShopUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;
    void onShow(const std::string& pageName, std::optional<int> itemTId);

private:
    void build() override;
    std::vector<TabCnf> getTabList() override;
    void onTabChosen(const TabCnf& tab) override;
};
