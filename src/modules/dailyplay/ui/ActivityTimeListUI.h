#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"

// The hall's timetable: a line for each time at which something starts, and a column for each day of the week. A tap
// on an activity leads into it.
class ActivityTimeListUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void refresh();
    void showHeader(int today);

    Child<ListView> listView{this, "listView"};
    Child<Control> topbar{this, "topbar"};
};
