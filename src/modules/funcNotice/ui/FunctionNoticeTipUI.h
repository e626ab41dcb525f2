/*
 * Declares a panel whose onShow() may run again while it is open, and then refills the same
 * controls.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "modules/funcNotice/FuncNotice.h"

// Describes a function that isn't open yet: the next one if `functionId` is none.
class FunctionNoticeTipUI : public Panel {
public:
    using Panel::Panel;
    void onShow(float posX, std::optional<int> functionId);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;
    void onPanelOpen() override;
    void showModel(const FunctionNoticeRow& row);
    void showFigure(const FunctionNoticeRow& row);
    void showTexts(int functionId);

    // The paths of all other controls start with "ui/", so setting the position of ui in onShow()
    // moves the whole tip.
    Child<Control> ui{this, "ui"}, effect{this, "ui/effect"}, power{this, "ui/power"};
    Child<Label> txtFightPower{this, "ui/power/txtFightPower"}, txtname{this, "ui/txtname"}, txtDec{this, "ui/txtDec"};
    Child<Label> attributes{this, "ui/attributes"}, txtOpen{this, "ui/txtOpen"};
    Child<Button> btnClose{this, "ui/btnClose"};
    // Made from txtFightPower in build(); showTexts() sets the number through it, not through the
    // label.
    FightEffect fight_;
};
