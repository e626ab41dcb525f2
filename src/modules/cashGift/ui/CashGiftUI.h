#pragma once

#include "config/CashGiftRow.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/cashGift/CashGift.h"
#include "modules/item/ui/ItemGrid.h"

// Each pack has two rows of items, and a button that buys and then claims it.
class CashGiftUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Pack : Bound {
        Child<Label> name{this, "name"};
        Child<Control> upper{this, "upper"}, lower{this, "lower"};
        Child<Button> btnGet{this, "btnGet"};
        std::vector<ItemGrid*> filled;
    };
    void build() override;
    void showPacks();
    void showAwards(int number);
    void updateButton();
    void press(int number);
    void onGetAward(const Event::CashGiftGetAward&);

    Child<Label> rule{this, "rule"};
    std::array<Pack, CashGiftRow::packs> packs_;
};
