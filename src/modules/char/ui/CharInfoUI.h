/*
 * Declares the page that shows the player's attributes and worn equipment, with buttons to related
 * windows. The three show methods are independent of each other, so an event can redraw one part
 * alone.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "modules/playerInfo/CharViews.h"

class CharInfoUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void showPlayer();
    void showEquip();
    void showButtons();

    Child<Control> right{this, "right"}, bottom{this, "bottom"};
    Child<Label> fight{this, "right/fight"};
    Child<Control> baseatt{this, "right/baseatt"}, specialatt{this, "right/specialatt"};
    Child<Control> otheratt{this, "right/otheratt"};
    Child<Button> detail{this, "right/detail"}, suitadd{this, "bottom/suitadd"};
    Child<Button> achieve{this, "bottom/achieve"}, stronger{this, "bottom/stronger"};

    WornPanel worn_;
    /* Made from the label `fight` in build(), so showPlayer() must not run before that. */
    FightEffect fight_;
};
