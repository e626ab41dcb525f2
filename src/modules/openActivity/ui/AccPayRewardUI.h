#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

// Awards for what the player recharges on one day.
class AccPayRewardUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

protected:
    virtual bool isLoop() const { return false; }

private:
    void build() override;
    void refresh();

    Child<Label> toptime{this, "top/toptime"}, moneytxt{this, "top/accpay/moneytxt"};
    Child<Button> pay{this, "top/pay"};
    Child<ListView> items{this, "items"};
};

// The same in the hall of activities and in the festival's window.
class AccPayLoopUI : public AccPayRewardUI {
public:
    using AccPayRewardUI::AccPayRewardUI;

private:
    bool isLoop() const override { return true; }
};
