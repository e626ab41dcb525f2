#pragma once

#include "core/ui/Button.h"
#include "modules/item/tips/ItemCard.h"

// The worn piece beside another one for the same place. A piece from the bag can replace the worn one or be material
// for it. A piece from the market can be bought.
class EquipCompareUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const EquipCompare& compare);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void showSides(bool request);
    void showSide(ItemCard& card, const BagUnit& unit, const EquipDetail* detail, const BagUnit* rival);
    void onDetail(const EquipDetail& detail);
    void makeRoomForWays(bool open);

    void showActions();
    void wear();
    void askToRefine();
    void refine();

    Child<ItemCard> myEquip{this, "myEquip"}, otherEquip{this, "otherEquip"};
    Child<Control> actions{this, "otherEquip/foot/actions"};
    Child<Button> btnRefine{this, "otherEquip/foot/actions/btnLeft"}, btnWear{this, "otherEquip/foot/actions/btnRight"};

    EquipCompare compare_;
    BagUnit worn_, other_;           // other_: with the refinement that it takes over if it replaces the worn piece
    const ItemRow* item_ = nullptr;  // the row of the other piece
    class GainWayUI* ways_ = nullptr;
    float shift_ = 0;  // to the left, while the list of gain ways is open
};
