#pragma once

#include "core/ui/Progress.h"
#include "core/ui/RichText.h"
#include "modules/welfareHall/WelfareHallInfo.h"

// The days of this month, each with its award, and the chests for having signed on so many of them. Cells count the
// days on which the player has signed, not those of the calendar.
class WelfareSignInUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Day;
    struct Chest;
    void build() override;
    void refreshUI() { refresh(false); }
    void refresh(bool enters);
    void showChests();
    void showDay(Day& cell, const MonthAwardRow& row);
    void onMonthAwardGeted(const Event::MonthAwardGeted& signedDay);

    Child<Label> month{this, "top/month"};
    Child<RichText> count{this, "top/count"};
    Child<Control> stageAward{this, "top/stageAward"};
    Child<Progress> sign{this, "top/stageAward/pb/sign"};
    Child<Label> txtTip{this, "top/stageAward/txtTip"};
    Child<ListView> signList{this, "signList"};
    std::vector<const MonthAwardRow*> chestRows_;
};
