#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"

// Auto-fight's options, as a page of the settings window or in a small window. The basic attack is always on.
class HookSettingsUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    struct Skill;
    void build() override;
    void connect(CheckBox& box, const char* settingsId);
    void showSkills();
    Skill& skillAt(int position);

    Child<CheckBox> xinfa{this, "xinfa"}, home{this, "home"};  // the rage skill, respawning
};
