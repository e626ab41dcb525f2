#pragma once

#include "core/ui/Progress.h"
#include "core/ui/RichText.h"
#include "modules/welfareHall/WelfareHallInfo.h"

// The month's sign-in awards, and the chests for a number of days. Cells count the days on which the player has signed
// in, not the calendar's.
class WelfareSignInUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Day;
    struct Chest;
    void build() override;
    void refreshUI() { refresh(false); }
    void refresh(bool fadesIn);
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
