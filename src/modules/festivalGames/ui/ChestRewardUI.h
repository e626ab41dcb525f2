#pragma once
// Shows the contents of one of the boxes along a game's bar, and claims it.

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/festivalGames/FestivalGames.h"

class ChestRewardUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const ChestReward& chest);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void take();

    Child<Label> title{this, "title"}, tips{this, "tips"};
    Child<Control> reward{this, "reward"};
    Child<Button> receive{this, "receive"};
    ChestReward chest_;
};
