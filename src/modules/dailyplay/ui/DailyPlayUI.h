#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"

// The hall's first page: a cell for each daily activity.
class DailyPlayUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void refresh();
    void pointForGuide();

    Child<ListView> sysList{this, "sysList"};
    std::vector<WeakRef<Control>> cells_;
};
