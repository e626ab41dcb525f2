/*
 * Declares a panel whose fixed controls are bound by their paths below it, such as
 * "avatar/picture", while check boxes are fetched by name through box(), so these strings have to
 * match the layout.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/master/PlayerDataUpdate.h"

// Each change is applied and saved at once.
class SystemSettingsUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void showPlayer();
    void switchAccount();
    CheckBox& box(const char* name) const;

    Child<Control> picture{this, "avatar/picture"};
    Child<DisplayObject> vip{this, "avatar/vip"};
    Child<Label> name{this, "name"}, server{this, "server"};
    Child<Button> btnAvatar{this, "btnAvatar"}, btnService{this, "btnService"}, btnSwitch{this, "btnSwitch"};
    Child<Button> btnFeedback{this, "btnFeedback"};
};
