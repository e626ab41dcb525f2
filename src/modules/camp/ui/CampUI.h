#pragma once

#include "core/frames/WindowUI.h"
#include "modules/dailyplay/ui/BattlefieldPage.h"

// The way into the camps' battlefield.
class CampWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};

// Its page: when the battlefield opens, for whom, and the button that leads there.
class CampUI : public BattlefieldPage {
public:
    explicit CampUI(Skin skin) : BattlefieldPage(std::move(skin), ACTIVITY_ID::CAMP) {}

private:
    void build() override;
    void join() override;
    std::string openCaption() override;
    std::string closedCaption() override;  // from when on it opens

    Child<Button> gotoShop{this, "gotoShop"};
};
