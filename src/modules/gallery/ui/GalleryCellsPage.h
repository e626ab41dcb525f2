#pragma once

#include "core/ui/Button.h"
#include "core/ui/Pieces.h"
#include "modules/item/ui/ItemGrid.h"

// An item's cell in each of its looks, and a row of awards that fly into a bag.
class GalleryCellsPage : public Panel {
public:
    using Panel::Panel;
    void onShow() { showAwards(3); }

private:
    void build() override;
    void showLooks();
    void showAwards(int count);

    Child<ItemGrid> award{this, "award"};
    Child<FeatureGrid> bag{this, "bag"};
    Child<Button> btnCount{this, "btnCount"}, btnFly{this, "btnFly"};
    IntervalItem row_;
};
