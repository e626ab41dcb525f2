#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "modules/item/ui/ClaimRow.h"
#include "modules/openActivity/OpenActivityInfo.h"
#include "modules/openActivity/ui/WeekHeader.h"

class FigurePortrait;

// The race on the day's growth line: awards for the first places, and one for everybody who reaches a certain step.
class PeopleRushStepRankUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void showTier(int tier, const StepRaceRow* race);
    void showOwnAward();
    void onTop(const Event::StepRaceTop& event);
    void openLine();

    Child<Control> top{this, "top"}, item1{this, "item1"}, item2{this, "item2"}, item3{this, "item3"},
        item4{this, "item4"};
    Child<Control> model{this, "item1/model"};
    Child<Label> firstname{this, "item1/firstname"}, firstflag{this, "item1/firstflag"};
    Child<Label> ownDesc{this, "item4/desc1"};
    Child<Button> openrank{this, "item1/openrank"};
    WeekHeader header_;
    ClaimRow own_{{.button = "award", .stamp = "gotflag"}};
    Ref<FigurePortrait> figure_;
    const StepRaceRow* race_ = nullptr;  // the race of the day on which the page was opened
};
