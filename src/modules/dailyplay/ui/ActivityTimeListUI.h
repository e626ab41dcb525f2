#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"

// The hall's timetable: a row for each starting time, and a column for each day of the week.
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
