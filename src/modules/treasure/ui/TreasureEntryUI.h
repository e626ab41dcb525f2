/*
 * Declares the window and ties its widgets to their paths in the layout, so a renamed node must be
 * renamed here too. What changes has its own refresh method, which events call while the window is
 * open.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"

// The overview of digging for treasure. It also sells maps.
class TreasureEntryUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override;
    void showInformation();
    void udpateAwardStatus();
    // Runs once while building and again at each ActivityDataRefresh, since the activity may begin
    // or end under the open window.
    void refreshDoubleState();
    void refreshCount();
    // Sends the request and lets the icon fly without waiting for the answer.
    void takeMap();

    Child<ItemGrid> grid{this, "lefttop/grid"};
    Child<RichText> rtGettips{this, "lefttop/rtGettips"};
    Child<Button> get{this, "lefttop/get"};
    Child<DisplayObject> geticon{this, "lefttop/geticon"};
    Child<Label> openrequest{this, "leftbottom/openrequest"}, doubletime{this, "leftbottom/doubletime"};
    Child<Button> help{this, "leftbottom/help"};
    Child<ItemGrid> grid1{this, "bottom/grid1"}, grid2{this, "bottom/grid2"}, grid3{this, "bottom/grid3"};
    Child<ItemGrid> grid4{this, "bottom/grid4"}, grid5{this, "bottom/grid5"};
    Child<Image> imgDoubleicon{this, "bottom/imgDoubleicon"};
    Child<Button> joinfield{this, "bottom/joinfield"}, btnBuy{this, "bottom/addTime/btnBuy"};
    Child<Label> time{this, "bottom/addTime/time"};
};
