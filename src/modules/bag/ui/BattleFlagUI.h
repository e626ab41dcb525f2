#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"

struct ShopRow;

// The contents of a battle flag, and their price. The player buys them by using the flag.
class BattleFlagUI : public Panel {
public:
    using Panel::Panel;
    void onShow(std::int64_t itemId);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void showContents(int giftId);
    void onBuy();

    Child<Label> name{this, "name"}, price1{this, "price/price1"}, price2{this, "price/price2"};
    Child<DisplayObject> iconImg1{this, "iconImg1"}, iconImg2{this, "iconImg2"}, iconGift{this, "iconGift"};
    Child<DisplayObject> price{this, "price"};
    Child<ItemGrid> grld1{this, "grid/grld1"}, grld2{this, "grid/grld2"};
    Child<Button> btnbuy{this, "btnbuy"};
    std::int64_t itemId_ = 0;
    const ShopRow* info_ = nullptr;
};
