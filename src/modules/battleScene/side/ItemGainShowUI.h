#pragma once

#include "modules/item/ui/ItemGrid.h"

#include <deque>

// A row of up to four gained items near the bottom of the window. It moves to the left. The first item flies into the
// bag, and the next waiting one joins at the end.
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
    std::deque<ItemGrid*> line_;  // all cells, from the front to the end of the row
    std::deque<Award> waiting_;
    float frontX_ = 0, distance_ = 0;
    bool isUnderWay_ = false;
    Scope functionButtons_;  // keeps them visible, so that a card can fly to the atlas
};
