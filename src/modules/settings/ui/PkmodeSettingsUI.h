#pragma once

#include "core/base/Panel.h"

// Drops down from the player's head on the main screen: whom he may attack. A tap on a mode asks the server for it.
class PkmodeSettingsUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void initLayout() override;
    void showModes();

    Child<Control> panel{this, "panel"};
};
