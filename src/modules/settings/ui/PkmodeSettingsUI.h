#pragma once

#include "core/base/Panel.h"

// Opens below the player's portrait on the main screen: whom he may attack. A tap on a mode requests it.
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
