#pragma once

#include "core/ui/Button.h"
#include "core/ui/CountPicker.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"

// When the bag opens, offers to discard all items that have expired. The check box turns this off for the rest of the
// day.
class BagDiscardUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::vector<std::int64_t>& itemIds);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onYes();

    Child<Label> txtip1{this, "txtip1"}, txtip2{this, "txtip2"};
    Child<CheckBox> todayremind{this, "todayremind"};
    Child<Button> yes{this, "yes"}, no{this, "no"};
    std::vector<std::int64_t> items_;
};

// Asks how many of a pile to use. Stays open while more can be used.
class BagUseUI : public Panel {
public:
    using Panel::Panel;
    void onShow(std::int64_t itemId, std::int64_t maxCount);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void showPile(const BagUnit& unit);
    void refreshUI();
    void onUse();

    Child<Label> title{this, "title"}, txtitemname{this, "txtitemname"}, txtcnt{this, "txtcnt"};
    Child<ItemGrid> grid{this, "grid"};
    Child<Button> dec{this, "dec"}, inc{this, "inc"}, max{this, "max"}, use{this, "use"}, cancel{this, "cancel"};
    CountPicker count_{{}};
    std::int64_t itemId_ = 0;
};
