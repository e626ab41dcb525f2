#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

// The terms of use and the privacy rules side by side. The player must agree to both to go on.
class UserProtocolUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const Call<void()>& finishCallback) { finishCallback_ = finishCallback; }

private:
    struct Side;
    void build() override;
    void initLayout() override;
    void showText(Side& side, int title, int text);
    void refreshButton();
    void confirm();

    Child<Label> title{this, "ui/title"};
    Child<Control> left{this, "ui/left"}, right{this, "ui/right"};
    Child<Button> btnSure{this, "ui/btnSure"};
    Call<void()> finishCallback_;
};
