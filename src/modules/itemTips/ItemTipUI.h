/*
 * The tip of an item without a unit of its own: one card that is filled from the template and, if
 * there is one, an offer.
 */
#pragma once

#include "modules/item/tips/ItemCard.h"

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
