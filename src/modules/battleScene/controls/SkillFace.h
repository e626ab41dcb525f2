#pragma once
// A round button that stands for a position among the player's skills, on the main screen and in the halo selector.

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"

struct SkillFace : Bound {
    Button* button = nullptr;  // which holds this
    Child<Image> skill{this, "skill"}, skilllock{this, "skilllock"};
    Child<Progress> cd{this, "cd"};
    Child<Label> cdTxt{this, "cdTxt"};

    int position = 0;
    bool showsCurrentHalo = false;  // whichever of the three that is

    static SkillFace& of(Button& button, int position, bool showsCurrentHalo = false);

    int learntSkill() const;  // 0: none
    int shownSkill() const;   // or the one that he will learn there
    void showIcon();          // grey and locked while he hasn't
    void showCoolDown();
    void showTips();
};

// How much of a skill's wait is left, from 1 to 0: of its own or its group's, whichever lasts longer.
struct CoolDown {
    double seconds = 0, share = 0;
};
CoolDown coolDownOf(int skillId);

// Calls when a finger has rested on the button for a while, and again with false when it goes.
void onHold(Button& button, double seconds, Call<void(bool holds)> tell);
