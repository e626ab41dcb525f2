#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"

// The buttons around the skills. The anger skill and "get stronger" show only while they can be used.
class SpecialButtons : public HudPiece {
public:
    void build() override;
    void refresh() override;

    void updateIceSkyButton();  // the anger skill
    void updateStrongerGuideButton();

private:
    void updateJumpTimes();
    void showHookBtnType();

    Child<Control> step{this, "bottomright/skill/skilljump/step"};
    Child<Button> skillxinfa{this, "bottomright/skill/skillxinfa"};
    // tab: selects the next target
    Child<Button> skilljump{this, "bottomright/skill/skilljump"}, tab{this, "bottomright/skill/tab"};
    Child<Button> hook{this, "bottomright/skill/hook"}, strongerguide{this, "bottomright/skill/strongerguide"};
    Ref<TimerRecord> strongerCheck_;
};
