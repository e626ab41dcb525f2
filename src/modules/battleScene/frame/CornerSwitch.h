#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"

#include <set>

// The lower right corner holds either the skill buttons or the function buttons. The round switch above them changes
// over; so do a walk, a fight, a guide, and a map that asks for one of the two. A show that needs the functions borrows
// the skills' place.
class CornerSwitch : public HudPiece {
public:
    void build() override;

    void switchButton(bool toSkills, bool animated);
    void lend(Scope& show, bool animated);
    bool isSwitchSkill() const { return isSwitchSkill_.value_or(false); }

private:
    struct Loan;
    void turn(bool toSkills, bool animated);
    void onMapChange();

    Child<Button> button{this, "bottomright/switch"};
    Child<DisplayObject> arrow{this, "bottomright/switch/switch"};
    Child<Control> skill{this, "bottomright/skill"}, entry{this, "bottomright/entry"};
    std::optional<bool> isSwitchSkill_;
    double fightsUntil_ = 0;
    std::set<const Loan*> loans_;  // none once it was switched for good
};

namespace Event {
struct HudCornerSwitch {};
}
