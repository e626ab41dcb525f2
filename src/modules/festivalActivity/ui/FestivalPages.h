#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"

// The page of the festival's fireworks.
class FestivalYanhuaUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void lightUp();

    Child<Label> countTime{this, "countTime/time"};
    Child<Control> yanhua{this, "yanhua"}, sky{this, "sky"};
};

// The page of red packets: their hours, and the time until the festival ends.
class FestivalHongbaoUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void showTime();

    Child<Control> countTime{this, "countTime"};
    Child<Label> time{this, "countTime/time"};
};
