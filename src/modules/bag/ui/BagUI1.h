#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/bag/ui/BagCells.h"
#include "modules/item/tips/ItemCard.h"

// The bag in a single panel. Always sorted. No button of the game opens it.
class BagUI1 : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void refresh();
    void showGold();
    void showBindGoldWays();

    void showChosen(bool request = true);
    void showEquip(const BagUnit& unit, bool request);
    void showItem(const BagUnit& unit);

    const BagUnit* chosenUnlessLocked();
    void onUse();
    void onDiscard();

    Child<RadioButtonGroup> bagtab{this, "bagtab"};
    Child<TableView> baglist{this, "baglist"};
    Child<ItemCard> item{this, "left/item"};
    Child<DisplayObject> noitem{this, "left/noitem"};
    Child<Button> use{this, "left/use"}, discard{this, "left/discard"};
    Child<Label> gold{this, "gold/txtcnt"}, bindGold{this, "bindgold/txtcnt"};
    Child<Button> addGold{this, "gold/add"}, addBindGold{this, "bindgold/add"};

    BagCells cells_{[this] { showChosen(); }};
    bool isLocked_ = false;      // after discarding, the buttons refuse for a moment
    bool isDiscarding_ = false;  // the next refresh leaves a gap while the discard effect plays
};
