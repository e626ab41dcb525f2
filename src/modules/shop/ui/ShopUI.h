#pragma once

#include "core/frames/TabFrame.h"
#include "modules/shop/Shop.h"

class ShopUI : public FrameSmallTabUI {
public:
    using FrameSmallTabUI::FrameSmallTabUI;

private:
    void build() override;
    std::vector<TabCnf> getTabList() override;
    void onTabChosen(const TabCnf& tab) override;
};
