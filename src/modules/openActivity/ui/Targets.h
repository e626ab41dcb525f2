#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"
#include "modules/openActivity/OpenActivityInfo.h"
#include "modules/openActivity/ui/WeekHeader.h"

// The player's own goals of the day.
class TargetsPage : public Panel {
public:
    using Panel::Panel;
    void onShow();

protected:
    virtual TargetShowType showType() const = 0;

private:
    void build() override;
    void refresh();

    Child<Control> top{this, "top"};
    Child<ListView> items{this, "items"};
    WeekHeader header_;
};

// Goals of all kinds: levels, dungeons, stones, strength.
class CompleteRewardUI : public TargetsPage {
public:
    using TargetsPage::TargetsPage;

private:
    TargetShowType showType() const override { return CompleteRewardUI_ShowType; }
};

// Steps of the growth lines; only merged servers have them.
class StepRewardUI : public TargetsPage {
public:
    using TargetsPage::TargetsPage;

private:
    TargetShowType showType() const override { return StepRwardUI_ShowType; }
};
