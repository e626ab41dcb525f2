/*
 * Declares the window for the outcome of a draw. It may be shown again while open, once a further
 * draw has its result, so its fields carry state from one showing to the next. reward_ also tells
 * later taps and events which game the window belongs to.
 */
#pragma once
// The prizes of a draw, with buttons for the next draw.

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/festivalGames/FestivalGamesInfo.h"
#include "modules/item/ui/ItemGrid.h"

class FestivalRewardUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const FestivalReward& reward);
    unsigned uiEffect() override { return kGray; }

private:
    void build() override;
    void onHide() override;
    void showCells();
    void showLines();
    void showPyramidTip();
    void showMedals();
    void showGoldFromPool();
    void drawAgain(int count);
    void dropIngot();

    // Just one of these three grids is visible at a time, as showCells decides.
    Child<Control> once{this, "once"}, ten{this, "ten"}, four{this, "four"};
    Child<Button> again{this, "resultInfo/again"}, tenMore{this, "resultInfo/ten"}, exit{this, "resultInfo/Exit"};
    Child<Label> txtExit{this, "resultInfo/txtExit"}, free{this, "resultInfo/free"}, tips2{this, "resultInfo/tips2"};
    // Of these three and free, at most one is visible: it tells how the next draw is paid.
    Child<Control> onegold{this, "resultInfo/onegold"}, gold{this, "resultInfo/gold"}, token{this, "resultInfo/token"};
    Child<Label> oneGoldText{this, "resultInfo/onegold/onegold"}, goldText{this, "resultInfo/gold/gold"},
        tokenText{this, "resultInfo/token/token"};
    Child<Image> oneGoldIcon{this, "resultInfo/onegold/icon"}, goldIcon{this, "resultInfo/gold/icon"};
    Child<Control> getmoney{this, "getmoney"};
    Child<Label> won{this, "getmoney/lbl"};
    Child<Image> wonIcon{this, "getmoney/icon"};

    FestivalReward reward_;
    // Grows with each onShow and is passed to setTapTarget, which gives the buttons a new target
    // number for each showing.
    int timesShown_ = 0;
    bool hasPaid_ = false;  // the latest draw made in this window has cost gold
    Vec2 wonIconPlace_;
    // Visible ones are falling, invisible ones wait for reuse. onHide empties the list.
    std::vector<Ref<DisplayObject>> ingots_;
};
