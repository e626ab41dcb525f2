#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"

// The festival's fireworks, some of them burning.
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

// Shows when red packets are handed out.
class FestivalHongbaoUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void showTime();

    Child<Control> countTime{this, "countTime"};
    Child<Label> time{this, "countTime/time"};
};
