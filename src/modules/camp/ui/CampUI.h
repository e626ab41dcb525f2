/*
 * Declares a window with a single page: CampWindowUI names CampUI as its content, and CampUI fits
 * the general battlefield page to the camp activity through its overrides.
 */
#pragma once

#include "core/frames/WindowUI.h"
#include "modules/dailyplay/ui/BattlefieldPage.h"

class CampWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};

class CampUI : public BattlefieldPage {
public:
    explicit CampUI(Skin skin) : BattlefieldPage(std::move(skin), ACTIVITY_ID::CAMP) {}

private:
    void build() override;
    void join() override;
    std::string openCaption() override;
    std::string closedCaption() override;  // with the opening time

    Child<Button> gotoShop{this, "gotoShop"};
};
