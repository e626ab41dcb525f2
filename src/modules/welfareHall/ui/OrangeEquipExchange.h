#pragma once

#include "modules/welfareHall/WelfareHallInfo.h"

// Exchanges fragments for a piece of orange equipment. The last piece is only for owners of all others.
class OrangeEquipExchange : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Line;
    void orangeEquipExchange() { refresh(false); }  // after the data has changed
    void refresh(bool fadesIn);
    void showLine(Line& line, const ItemExchangeRow& row);
    Child<Label> txtTimes{this, "top/txtTimes"};
    Child<ListView> content{this, "content"};
};
