#pragma once
// A round button for one position among the player's skills, on the main screen and in the halo selector.

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"

struct SkillFace : Bound {
    Button* button = nullptr;
    Child<Image> skill{this, "skill"}, skilllock{this, "skilllock"};
    Child<Progress> cd{this, "cd"};
    Child<Label> cdTxt{this, "cdTxt"};

    int position = 0;
    bool showsCurrentHalo = false;  // the active halo, whatever its position

    static SkillFace& of(Button& button, int position);

    int learntSkill() const;  // 0: none
    int shownSkill() const;   // if none is learnt, the one that will be learnt there
    void showIcon();          // grey and locked if not learnt
    void showCoolDown();
    void showTips();
};

// The rest of a skill's cooldown: its own or that of its group, whichever is longer. share: from 1 to 0.
struct CoolDown {
    double seconds = 0, share = 0;
};
CoolDown coolDownOf(int skillId);

// Calls `tell(true)` when the button has been held for `seconds`. Each touch ends with `tell(false)`.
void onHold(Button& button, double seconds, Call<void(bool holds)> tell);
