#pragma once

#include "core/ui/FightNumber.h"
#include "core/ui/Helpers.h"
#include "modules/unused/powerComparison/PowerComparison.h"

// Compares two players' power by category. A tap on a category shows its parts, and its button leads to where that
// power can be raised.
class PowerComparisonUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::string& tab, PlayerId otherId);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override;
    void onPowerComparisonRefresh();
    void onClosedEntryUpdate();
    void showSide(const char* side, FightEffect& number, const std::string& name, std::int64_t power,
                  const std::string& avatar);
    void showHeader(const SC_OTHER_FIGHT_EVALUATE& other);
    void addCategory(std::size_t index);
    void toggle(std::size_t index);

    Child<ListView> lvComparison{this, "lvComparison"};
    Child<DisplayObject> sprWin{this, "ui/bg/sprWin"};
    // nodeWin1 is beside player2, and nodeWin2 beside player1.
    Child<DisplayObject> nodeWin1{this, "ui/bg/nodeWin1"}, nodeWin2{this, "ui/bg/nodeWin2"};

    PlayerId otherId_{};
    std::size_t targetIndex_ = 0;  // the row that opens by itself
    std::vector<PowerComparison::Category> categories_;
    std::vector<bool> isOpen_;
    FightEffect ownPower_, otherPower_;
};
