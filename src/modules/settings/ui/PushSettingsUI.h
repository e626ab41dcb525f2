#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

// The activities of which the phone can remind the player while the game is closed. No button opens this window.
class PushSettingsUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override;
    void showRows();

    Child<Label> activityTitle{this, "activityTitle"}, weekTitle{this, "weekTitle"};
    Child<Label> timeTitle{this, "timeTitle"}, pushTitle{this, "pushTitle"};
    Child<ListView> list{this, "list"};
    bool dirty_ = false;
};
