#pragma once

#include "modules/item/ui/ItemGrid.h"

#include <deque>

// A row of up to four gained items near the bottom of the window. It glides to the left; the item that reaches the
// front flies into the bag, and the next one that waits joins at the back.
class ItemGainShowUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const Awards& items);

private:
    void build() override;
    void initLayout() override;
    void onHide() override;
    void onFrame(double seconds) override;

    void fillEmptyCells();
    void land(ItemGrid& cell);
    void flyCard(ItemGrid& cell);
    void finish();

    Child<Control> grids{this, "grids"};
    std::deque<ItemGrid*> line_;  // the front one first
    std::deque<Award> waiting_;
    float frontX_ = 0, distance_ = 0;
    bool isUnderWay_ = false;
    Scope corner_;  // for which the main screen shows the functions, so that a card finds its atlas
};
