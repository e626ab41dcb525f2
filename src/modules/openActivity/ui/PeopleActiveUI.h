#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"
#include "modules/openActivity/OpenActivityInfo.h"
#include "modules/openActivity/ui/WeekHeader.h"

// Goals that all players of the server reach together on the day's growth line. Each stage has an award for players who
// have reached it themselves, and then one for those who have recharged.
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
