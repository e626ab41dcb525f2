#pragma once
// Plainer tips than EquipTipUI: a piece alone, or with the worn one at its left and the difference in power. They also
// list where the piece comes from.

#include "modules/item/tips/ItemCard.h"

class TwoColumnTipUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

protected:
    // Now, and again whenever such a detail has come.
    template <class DetailEvent> void keepShown(Call<void()> show) {
        mayAsk_ = true;
        show();
        mayAsk_ = false;
        listen<DetailEvent>([show](const DetailEvent&) { show(); });
    }
    TipRows sourceRows(const ItemRow& item);
    void arrange(bool showsWorn, bool showsOther);  // a single one stands in the middle

    Child<ItemCard> equipA{this, "equipA"}, equipB{this, "equipB"};  // the worn piece, and the other
    bool mayAsk_ = false;  // the server, for what isn't known: only once for each showing
};

// Of a growth line.
class OtherEquipTipUI : public TwoColumnTipUI {
public:
    using TwoColumnTipUI::TwoColumnTipUI;
    void onShow(const BagUnit& unit, TipColumns mode, bool wornOnly);

private:
    void showColumns(const BagUnit& unit, TipColumns mode, bool wornOnly);
    void showColumn(ItemCard& card, const BagUnit& unit, const BagUnit* worn);
};

// Of the player himself.
class RoleEquipTipUI : public TwoColumnTipUI {
public:
    using TwoColumnTipUI::TwoColumnTipUI;
    void onShow(const BagUnit& unit, TipColumns mode, bool armed);

private:
    void showColumns(const BagUnit& unit, TipColumns mode, bool armed);
    void showColumn(ItemCard& card, const BagUnit& unit, bool armed, const EquipDetail* worn);
    void showTemplate(const ItemRow& item);
};
