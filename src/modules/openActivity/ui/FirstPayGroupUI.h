#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"
#include "modules/openActivity/OpenActivityInfo.h"
#include "modules/openActivity/ui/WeekHeader.h"

// The more players have recharged, the more tiers of awards are open. Some awards also need a recharge by the player.
class FirstPayGroupUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refresh();
    void chooseTier();
    void showTabs();
    void showAwards();
    void showPaid();
    bool hasAward(int people) const;
    std::vector<int> tiers() const;  // the number of players that each tier needs

    Child<Control> top{this, "top"};
    Child<Label> moneytxt{this, "top/accpay/moneytxt"};
    Child<Button> pay{this, "top/pay"};
    Child<RadioButtonGroup> tabgroup{this, "tabgroup"};
    Child<ListView> items{this, "items"};
    WeekHeader header_;
    int people_ = 0;                   // the number of players that the chosen tier needs
    bool hasChosenEmptyTier_ = false;  // the player chose a tier without awards to claim
};
