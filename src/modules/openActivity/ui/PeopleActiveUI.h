#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"
#include "modules/openActivity/OpenActivityInfo.h"
#include "modules/openActivity/ui/WeekHeader.h"

// What all players of the server reach together on the growth line of the day. Each stage has an award for whoever has
// reached it himself, and after that one for whoever has recharged.
class PeopleActiveUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Stage;
    void build() override;
    void refresh();

    Child<Control> top{this, "top"};
    Child<ListView> items{this, "items"};
    WeekHeader header_;
};
