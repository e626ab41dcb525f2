#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/SharedEffects.h"
#include "modules/item/ui/ClaimRow.h"

// An award to claim each day, and one for claiming it on all days.
class TempletUI4 : public Panel {
public:
    using Panel::Panel;
    void onShow(int activity);

protected:
    void showActivity(int activity);

private:
    struct Day : ClaimRow {
        Day()
            : ClaimRow({.cell = "items/grid", .button = "btnGetReward", .stamp = "sprGot", .glow = effects::goLight}) {}
        Child<Label> rtTitle{this, "rtTitle"};
        Child<Control> items{this, "items"};
    };
    void build() override;
    void showDays();
    void showDay(Day& day, int place, Claim claim);

    int activityId_ = 0;
    Day today_, bonus_;
    Child<Image> sprBgTitle{this, "title/topbg"};
    Child<Image> sprCellBg1{this, "cells/cell1/sprCellBg"}, sprCellBg2{this, "cells/cell2/sprCellBg"};
    Child<Label> rtTitleInfo{this, "title/rtTitleInfo"}, rtTitleTips{this, "title/rtTitleTips"};
    Child<Control> cells{this, "cells"}, cell1{this, "cells/cell1"}, cell2{this, "cells/cell2"};
    Child<Label> over{this, "over"};
};

// The sign-in as a page of the festival's window. Shows the latest sign-in activity.
class FestivalOnlineUI : public TempletUI4 {
public:
    using TempletUI4::TempletUI4;
    void onShow();
};
