#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"

// The page of the month card: one button buys it, claims each day's award, and renews it shortly before its last day.
class MonthCardUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void onRefresh();
    void redraw();
    void press();

    std::vector<ItemGrid*> cells_;  // a day's award
    bool asked_ = false;            // today's award was requested, and the server hasn't answered yet
    Child<Button> btnBuy{this, "btnBuy"};
    Child<Label> txtTips{this, "txtTips"}, rtTitle2{this, "rtTitle2"}, rtDayInfo{this, "rtDayInfo"},
        price{this, "price"};
    Child<DisplayObject> sprReceive{this, "sprReceive"}, rays{this, "rays"};
};
