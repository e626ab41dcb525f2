/*
 * Declares the window with the next level's rewards; its content is read from the pool in
 * onShow(), so it holds no level of its own.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Helpers.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/swordpool/SwordPoolInfo.h"

// The pool's next level: its sword, awards and attributes
class SPLevelupUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }
    void onShow();

private:
    // One line of the attribute list: text, gain and the icon beside the gain.
    struct Row;
    void build() override;

    Child<Control> model{this, "model"};
    Child<Image> showname{this, "showname"};
    Child<Label> power{this, "power"}, poweraddtxt{this, "poweraddtxt"}, btntips{this, "btntips"};
    Child<ItemGrid> rewardicon1{this, "rewardicon1"}, rewardicon2{this, "rewardicon2"};
    Child<ListView> list{this, "list"};
    Child<Button> getreward{this, "getreward"};
    // Made from the power label in build(), so it can be set from onShow() on.
    FightEffect power_;
};
