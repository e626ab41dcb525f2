#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/offlineGuaji/OfflineGuajiInfo.h"

// The welfare hall's page about auto-fight while offline.
class WelfareOfflineGuajiUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refreshUI();
    Child<Label> kills{this, "right/kills"}, gotTime{this, "right/gotTime"}, restTime{this, "right/restTime"};
    Child<Label> tip{this, "right/tip"}, cards{this, "right/cards"};
    Child<Button> btnHelp{this, "right/btnHelp"}, btnUse{this, "right/btnUse"}, btnBuy{this, "right/btnBuy"};
};

// Experience for the time offline, multiplied by the VIP level's rate. No tab leads to this page.
class WelfareOfflineExpUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    struct Line;
    void refreshUI();
    void showLine(Control& node, int rate);
    Child<Label> offlineTime{this, "offlineTime"};
    Child<Control> line1{this, "line1"}, line2{this, "line2"}, line3{this, "line3"};
};
