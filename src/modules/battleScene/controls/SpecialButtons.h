#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"

// What stands around the skills: jump, next target, auto-fight, and the buttons that come and go with full anger, with
// something to improve, on a siege chariot and in the faction war.
class SpecialButtons : public HudPiece {
public:
    void build() override;
    void refresh() override;

    void updateIceSkyButton();
    void showChariotSkill(bool on);
    void updateStrongerGuideButton();
    void setCallCount(int button, int count);  // of btn1 or btn2

private:
    void updateJumpTimes();
    void showHookBtnType();
    void refreshTempBtn();

    Child<Control> skill{this, "bottomright/skill"}, step{this, "bottomright/skill/skilljump/step"};
    Child<Button> skillxinfa{this, "bottomright/skill/skillxinfa"},
        skillchariot{this, "bottomright/skill/skillchariot"};
    Child<Button> skilljump{this, "bottomright/skill/skilljump"}, tab{this, "bottomright/skill/tab"};
    Child<Button> hook{this, "bottomright/skill/hook"}, strongerguide{this, "bottomright/skill/strongerguide"};
    Child<Button> btn1{this, "bottomright/skill/btn1"}, btn2{this, "bottomright/skill/btn2"};
    Ref<TimerRecord> strongerCheck_;
};
