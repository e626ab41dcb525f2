#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

// When and where rewards are double. If they are double at the moment, a tap opens the area.
class TempletUI3 : public Panel {
public:
    using Panel::Panel;
    void onShow(int activity);

private:
    struct Cell;
    void showSchedule(bool enters);

    int activityId_ = 0;
    Child<Image> topbg{this, "bg/topbg"};
    Child<Label> lefttime{this, "bg/lefttime"};
    Child<ListView> listViewItems{this, "listViewItems"};
};
