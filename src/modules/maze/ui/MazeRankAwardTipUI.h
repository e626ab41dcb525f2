/*
 * Declares the pop-up that explains the ranking awards; its rows are filled anew at each show and
 * keep no state.
 */
#pragma once

#include "core/ui/Helpers.h"
#include "core/ui/RichText.h"

class MazeRankAwardTipUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;

    Child<Control> bg{this, "bg"};
    Child<RichText> rtAwardDes{this, "bg/rtAwardDes"};
    Child<ListView> lvRankAward{this, "bg/lvRankAward"};
};
