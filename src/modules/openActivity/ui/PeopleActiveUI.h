#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"
#include "modules/openActivity/OpenActivityInfo.h"
#include "modules/openActivity/ui/WeekHeader.h"

// Once enough players have reached a big step of the day's growth line, each of them can claim an award, and after it
// one for a recharge.
class PeopleActiveUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refresh();

    Child<Control> top{this, "top"};
    Child<ListView> items{this, "items"};
    WeekHeader header_;
};
