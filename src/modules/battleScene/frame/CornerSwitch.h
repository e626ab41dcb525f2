#pragma once

#include "core/base/Motion.h"
#include "core/ui/Button.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/HudPiece.h"

#include <set>

namespace Event {
struct MapChange;
}

// The lower right corner shows either the skill buttons or the function buttons. It changes with the round switch above
// them, and with walks, fights, guides and some maps. A presentation that needs the function buttons shows them only
// until it ends.
class CornerSwitch : public HudPiece {
public:
    void build() override;
    void refresh() override { placeCards(); }

    void switchButton(HudCorner shown, Motion how);
    void showFunctionsDuring(Scope& owner, Motion how);
    bool isSwitchSkill() const { return isSwitchSkill_.value_or(false); }  // it shows the skills

private:
    struct Presentation;
    void turn(HudCorner shown, Motion how);
    void placeCards();
    void onMapChange(const Event::MapChange& change);

    Child<Button> button{this, "bottomright/switch"};
    Child<DisplayObject> arrow{this, "bottomright/switch/switch"};
    Child<Control> skill{this, "bottomright/skill"}, entry{this, "bottomright/entry"};
    std::optional<bool> isSwitchSkill_;
    // the presentations that need the function buttons; cleared when anything else switches the corner
    std::set<const Presentation*> presentations_;
};

namespace Event {
struct HudCornerSwitch {};
}
