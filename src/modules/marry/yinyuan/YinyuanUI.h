#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

// The ring's own window, to upgrade it or buy one.
class YinyuanRingUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void refresh();
};

// The panel for married players: the ring, the bond and the couples' dungeon.
class YinyuanUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void refresh();

    Child<Label> mate{this, "mate"};
    Child<Button> couple{this, "couple"};  // opens the marriage window
};
