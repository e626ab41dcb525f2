#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"

// The VIP dungeons side by side, each with its boss and its awards.
class DupVipUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void refreshView();

    Child<ListView> itemList{this, "itemList"};
};
