#pragma once
// Simpler tips than EquipTipUI: a piece alone, or with the worn one at the left and the difference in power. They also
// list where to get the piece.

#include "modules/item/tips/ItemCard.h"
#include "platform/base/Change.h"

class TwoColumnTipUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

protected:
    // Calls `show` now, and again for each DetailEvent.
    template <class DetailEvent> void keepShown(Call<void()> show) {
        listen<DetailEvent>([show](const DetailEvent&) { show(); });
        Temporarily asking(mayAsk_, true);
        show();
    }
    TipRows sourceRows(const ItemRow& item);
    void arrange(bool showsWorn, bool showsOther);  // a single one is centred

    Child<ItemCard> equipA{this, "equipA"}, equipB{this, "equipB"};  // the worn piece, and the other
    bool mayAsk_ = false;  // unknown details are requested only while the tip opens
};

// For growth lines' equipment.
class OtherEquipTipUI : public TwoColumnTipUI {
public:
    using TwoColumnTipUI::TwoColumnTipUI;
    void onShow(const BagUnit& unit, TipColumns mode, bool wornOnly);

private:
    void showColumns(const BagUnit& unit, TipColumns mode, bool wornOnly);
    void showColumn(ItemCard& card, const BagUnit& unit, const BagUnit* worn);
};

// For the player's own equipment. `armed`: he wears the piece.
class RoleEquipTipUI : public TwoColumnTipUI {
public:
    using TwoColumnTipUI::TwoColumnTipUI;
    void onShow(const BagUnit& unit, TipColumns mode, bool armed);

private:
    void showColumns(const BagUnit& unit, TipColumns mode, bool armed);
    void showColumn(ItemCard& card, const BagUnit& unit, bool armed, const EquipDetail* worn);
    void showTemplate(const ItemRow& item);
};
