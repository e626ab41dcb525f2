#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

// The ring by itself: its level, what it gives, and a button that raises it or, without a ring, buys one.
class YinyuanRingUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void refresh();
};

// A married player's panel: the ring, the bond and the couples' dungeon side by side, and the way to the couple's page.
class YinyuanUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void refresh();

    Child<Label> mate{this, "mate"};
    Child<Button> couple{this, "couple"};
};
