/*
 * A page of awards for online time, with progress bars that move on every second.
 */
#pragma once

#include "core/ui/Progress.h"
#include "modules/welfareHall/WelfareHallInfo.h"

class WelfareOnlineUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Line;
    void refreshUI();
    void showTime();
    static void showLine(Line& line, const ClaimOffer& offer);
    Child<ListView> content{this, "content"};
};
