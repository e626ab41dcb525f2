#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

// Awards for the gold that the player spends or recharges during the activity.
class TempletUI2 : public Panel {
public:
    using Panel::Panel;
    void onShow(int activity);

private:
    void build() override;
    void showAmount();
    void showTiers();

    int activityId_ = 0;
    Child<Image> topbg{this, "top/topbg"};
    Child<Label> toptime{this, "top/toptime"}, accpaytxt{this, "top/accpay/accpaytxt"},
        moneytxt{this, "top/accpay/moneytxt"};
    Child<Button> pay{this, "top/pay"};
    Child<ListView> content{this, "content"};
};
