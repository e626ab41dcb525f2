/*
 * Declares the battle screen's main panel, with its controls bound to their paths in the layout.
 * The private methods each redraw one part, and onShow() connects them to the timer and the
 * events.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/battleScene/BattleScene.h"

class BattleUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    // A skill's button with the parts that show its cool-down. The pointers are looked up by
    // build().
    struct SkillButton {
        Control* node;
        Progress* cd;
        Label* cdTxt;
        // Set by showSkills(), and read at the moment of a click.
        int skill = 0;
        double whole = 0;  // seconds of the cool-down that runs
    };

    void build() override;
    void initLayout() override;
    void clearOfNotch();
    void refresh();
    void showAddExpTextAni(const Event::ShowAddExpText&);
    void showEntries();
    void showMap();
    void showSkills();
    void refreshCd();
    void cast(int skill);

    Child<Button> gmbtn{this, "gmbtn"};
    Child<Control> hero{this, "hero"}, topRight{this, "topRight"}, bottomRight{this, "bottomRight"},
        bottom{this, "bottom"};
    Child<Control> face{this, "hero/face"};
    Child<Label> nameTxt{this, "hero/nameTxt"}, fightTxt{this, "hero/fightTxt"}, lvTxt{this, "hero/lvTxt"},
        hpTxt{this, "hero/hpTxt"}, mapTxt{this, "topRight/mapTxt"};
    Child<Progress> hp{this, "hero/hp"}, anger{this, "hero/anger"}, exp{this, "bottom/exp"};
    Child<Control> world{this, "topRight/world"};
    // The index is the skill's position, with the plain attack at 0, so the order of build() must
    // stay.
    std::vector<SkillButton> skills_;
    // Starts at a value that makes the first refresh draw the portrait.
    std::int64_t sex_ = -1;  // of the face
};
