#pragma once

#include "core/frames/WindowUI.h"
#include "modules/dailyplay/ui/BattlefieldPage.h"

// The way into the tower.
class SwordCompareWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};

// Its page: when the tower opens, for whom, and the button that leads there.
class SwordCompareUI : public BattlefieldPage {
public:
    explicit SwordCompareUI(Skin skin) : BattlefieldPage(std::move(skin), ACTIVITY_ID::SWORD_COMPARE) {}

private:
    void build() override;
    void join() override;

    Child<Button> btnShop{this, "btnShop"}, btnRank{this, "btnRank"};
};
