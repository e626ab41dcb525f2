#pragma once

#include "modules/welfareHall/WelfareHallInfo.h"

// Awards of the dungeons and events that were missed yesterday: a part of them for free, or all for gold.
class ResFindBackUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Line;
    void build() override;
    void onHide() override;
    void refresh(bool fadesIn);
    void showLine(Line& line, const ResFindBackRow& row);
    Child<ListView> content{this, "content"};
    Child<Label> txtTip{this, "bottom/txtTip"};
    Child<Button> findAllGold{this, "bottom/findAllGold"}, findAllFree{this, "bottom/findAllFree"};
};
