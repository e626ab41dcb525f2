/*
 * Declares the entry screen of the maze; it stores no state of its own, and the button's look is
 * worked out from MazeInterface and mazeInfo() whenever it is needed.
 */
#pragma once

#include "core/ui/Helpers.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/maze/MazeInfo.h"

class MazeUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void updateBtnState();

    Child<Label> txtOpenTimeTitle{this, "txtOpenTimeTitle"}, txtOpenTime{this, "txtOpenTime"},
        txtDesTitle{this, "txtDesTitle"}, txtOpenLv{this, "txtOpenLv"}, txtOpenDate{this, "txtOpenDate"};
    Child<RichText> rtDes{this, "rtDes"};
    /* Four fixed cells for the award preview, passed to showIn in this order. */
    Child<ItemGrid> grid1{this, "grid1"}, grid2{this, "grid2"}, grid3{this, "grid3"}, grid4{this, "grid4"};
    Child<Control> panBg{this, "bg/panBg"};
    Child<Button> enter{this, "enter"}, rankAward{this, "rankAward"};
};
