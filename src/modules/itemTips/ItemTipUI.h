#pragma once

#include "modules/item/tips/ItemCard.h"

// What an item is, how many of it the player has, and where it comes from. On the market it also has a price and a
// button; the screen for selling makes one as a part of its own.
class ItemTipUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const ItemTip& tip);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }
    ItemCard& card() const { return *ui; }

private:
    void showHead(const ItemRow& item, EquipTipType type);

    Child<ItemCard> ui{this, "ui"};
};
