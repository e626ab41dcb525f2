/*
 * Splits the page's work by how often it is needed: build sets up what stays the same, onShow
 * subscribes and asks for data, refreshMid redraws the cards and the button, and showTimes only
 * the line of times.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"

// The boss hall's page of the cross-server bosses.
class CrossServerBossUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refreshMid();
    void showTimes();

    Child<Control> bossPos{this, "bossPos"};
    Child<ListView> grid{this, "grid"};
    Child<RichText> rtTimeTips{this, "rtTimeTips"};
    Child<Button> btnGoto{this, "btnGoto"};
};
