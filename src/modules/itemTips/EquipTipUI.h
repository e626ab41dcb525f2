#pragma once

#include "core/ui/Label.h"
#include "modules/item/tips/ItemCard.h"

// A piece of equipment or a rune, with all attributes. Missing details are added when the server sends them.
class EquipTipUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const EquipTip& tip);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }
    ItemCard& card() const { return *ui; }

private:
    void showHead();
    void showDetails(bool request);
    void onDetail(const EquipDetail& detail);
    void fit();
    bool hasAttributes() const;

    Child<ItemCard> ui{this, "ui"};
    Child<Label> expInfo{this, "ui/foot/expInfo"};
    EquipTip tip_;
    const ItemRow* item_ = nullptr;
    class GainWayUI* ways_ = nullptr;
};
