/*
 * Lists the attack modes and marks the present one, which it reads afresh and doesn't store.
 */
#pragma once

#include "core/base/Panel.h"

// Sets whom the player may attack.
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
