#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"

// The VIP dungeons side by side, each with its boss and its awards. The button enters it, unless it is passed or the
// player's VIP level is too low.
class DupVipUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void refreshView();

    Child<ListView> itemList{this, "itemList"};
};
