#pragma once

#include "core/ui/Label.h"
#include "modules/dup/Dup.h"

// A countdown in a banner over the world: to a start, an end, or a boss.
class DupCDUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const DupCD& countdown);
    unsigned uiEffect() override { return shown_.showMask ? UI_EFFECT_MASK : 0; }

private:
    void build() override;
    void onHide() override;
    void count(int left);
    void giveWay();

    Child<Label> caption{this, "cd1"}, second{this, "sec/second"}, unit{this, "cd2"};
    DupCD shown_;
};
