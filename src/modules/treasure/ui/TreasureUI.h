/*
 * Declares the window of the treasure map. Its buttons lead to setOut or to further maps, and its
 * labels and pictures are redrawn as a whole by initShow, so a new widget that can change belongs
 * there.
 */
#pragma once

#include "core/base/UserAction.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"

class TreasureUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void initShow();  // when it opens, and after each change
    void showBestMap();
    void showPlace();
    // Needs the treasure's place, so callers check hasInfo first.
    void setOut();

    Child<ItemGrid> grid1{this, "items/grid1"}, grid2{this, "items/grid2"}, grid3{this, "items/grid3"};
    Child<ItemGrid> grid4{this, "items/grid4"}, grid5{this, "items/grid5"};
    Child<Control> map1{this, "map1"}, map2{this, "map2"}, map3{this, "map3"};
    Child<Control> title{this, "title"};
    Child<DisplayObject> primary{this, "title/primary"}, middle{this, "title/middle"}, high{this, "title/high"};
    Child<Label> desctxt{this, "desctxt"}, leftmap{this, "leftmap"};
    Child<DisplayObject> doubleFlag{this, "doubleFlag"}, fourFlag{this, "fourFlag"};
    Child<Button> goButton{this, "goto"}, btnAdd{this, "btnAdd"}, closeButton{this, "close"};
    std::optional<UserAction> waitsToGo_;  // the player's tap, if the place wasn't known yet
};
