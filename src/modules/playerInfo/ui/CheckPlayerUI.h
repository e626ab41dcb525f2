#pragma once

#include "core/ui/FightNumber.h"
#include "modules/playerInfo/CharViews.h"
#include "qkgame/view/FigurePortrait.h"

// Blank until the server has sent the inspected player's data.
class CheckPlayerUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void RefreshView();

    Child<Control> mid{this, "mid"}, right{this, "right"}, bottom{this, "bottom"};
    Child<Control> baseatt{this, "right/baseatt"}, specialatt{this, "right/specialatt"};
    Child<Control> operateatt{this, "right/operateatt"};
    Child<Label> fightlabel{this, "right/fight/fightlabel"};

    WornPanel worn_;
    FightEffect fight_;
    Ref<FigurePortrait> figure_;
    int level_ = 0;  // the inspected player's, for his equipment's tips
};
