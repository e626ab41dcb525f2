#pragma once

#include "modules/welfareHall/WelfareHallInfo.h"

// What yesterday's missed plays would have given: a part of it for nothing, or all of it for gold.
class ResFindBackUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Line;
    void build() override;
    void onHide() override;
    void refresh(bool enters);
    void showLine(Line& line, const ResFindBackRow& row);
    Child<ListView> content{this, "content"};
    Child<Label> txtTip{this, "bottom/txtTip"};
    Child<Button> findAllGold{this, "bottom/findAllGold"}, findAllFree{this, "bottom/findAllFree"};
};
