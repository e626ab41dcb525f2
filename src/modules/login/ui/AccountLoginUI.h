/*
 * Declares the account screen, whose controls are found in the layout by their paths, while the
 * edit box is made in code.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "modules/login/Screens.h"

// Asks for an account name, if no platform provides the account.
class AccountLoginUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TRANSPARENT; }

private:
    void build() override;
    void initLayout() override;
    void onHide() override;
    void login();

    Child<Label> titel{this, "panel/titel"}, accounttxt{this, "panel/accounttxt"},
        logintxt{this, "panel/login/logintxt"};
    Child<Control> panel{this, "panel"}, account{this, "panel/account"};
    Child<Button> loginButton{this, "panel/login"};
    // Made in build(), which therefore has to run before onShow and login.
    Ref<EditBox> name_;
};
