#pragma once

#include "core/ui/Button.h"

// Auto-fight's options: which skills it casts, and whether it respawns by itself. A page of the settings window, or a
// small window of its own. The basic attack is always on.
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

    Child<CheckBox> xinfa{this, "xinfa"}, home{this, "home"};
};
