/*
 * Declares the window for entering the tower and the page inside it.
 */
#pragma once

#include "core/frames/WindowUI.h"
#include "modules/dailyplay/ui/BattlefieldPage.h"

// The window from which players enter the tower.
class SwordCompareWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};

// The page within the window, tied to this activity by the id given to its base.
class SwordCompareUI : public BattlefieldPage {
public:
    explicit SwordCompareUI(Skin skin) : BattlefieldPage(std::move(skin), ACTIVITY_ID::SWORD_COMPARE) {}

private:
    void build() override;
    void join() override;

    Child<Button> btnShop{this, "btnShop"}, btnRank{this, "btnRank"};
};
