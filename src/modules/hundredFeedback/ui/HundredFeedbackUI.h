/*
 * Declares two panels whose children are bound to layout nodes by path, so renaming a node in the
 * layout means changing its string here. In both, build() makes power_ from the label fight, and
 * showPower() may run only after that.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Image.h"
#include "modules/hundredFeedback/HundredFeedbackInfo.h"
#include "modules/item/ui/ItemGrid.h"

// The window that sells the rebate (HundredFeedback.h).
class HundredFeedbackUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }
    void showState();
    void celebrate();

private:
    void build() override;
    void onHide() override;
    void showPower();
    void buy();
    // Collected from the frame at each call, so onShow() and celebrate() work on the same cells
    // without a stored list.
    ItemCells cells() const { return cellsOf(*frame, "grid"); }

    Child<Control> titleBox{this, "titleBox"}, frame{this, "frame"};
    Child<Image> title{this, "titleBox/title"};
    Child<Label> fight{this, "fight"}, lblTitle{this, "lblTitle"}, time{this, "time"}, price{this, "price"};
    Child<Button> btnBuy{this, "btnBuy"};
    Child<DisplayObject> bought{this, "bought"};
    FightEffect power_;
};

// Points at the rebate's button on the main screen for some seconds.
class HundredFeedbackEnterUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void place();
    void showPower();
    Child<Control> award{this, "award"};
    // The picture, the number and the close button lie inside award, so place() moves the whole
    // pointer by moving award alone.
    Child<Image> title{this, "award/title"};
    Child<Label> fight{this, "award/fight"};
    Child<Button> close{this, "award/close"};
    FightEffect power_;
};
