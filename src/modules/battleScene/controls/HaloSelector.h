#pragma once

#include "modules/battleScene/controls/SkillFace.h"
#include "modules/battleScene/frame/HudPiece.h"

// One of the player's three halos ("romo") is active. A tap on the button requests the next one. Holding it opens all
// three around it: sliding up, left or down selects one.
class HaloSelector : public HudPiece {
public:
    void build() override;
    void updateRomoBtnState();

    static int sectorOf(Vec2 fromCentre);  // the position of the halo in that direction; 0: none

private:
    void onSkillRomo(TouchPhase phase);
    void fastSelectRomoSkill();
    void onRomo(const TouchRecord& touch);
    void choose(int position);

    void open();
    void close(int chosen);
    void updateSkillRomoSelect();
    void showArrows(bool shown);
    SkillFace& option(int position) const;

    Child<Control> skill{this, "bottomright/skill"}, selector{this, "bottomright/romo"};
    Child<Button> skillromo{this, "bottomright/skill/skillromo"}, centre{this, "bottomright/romo/romo"};
    Child<DisplayObject> switchIcon{this, "bottomright/skill/skillromo/switchIcon"};
    Child<DisplayObject> slidebg{this, "bottomright/romo/slidebg"};

    int curSelectRomoPos_ = 0, tipsPos_ = 0;
    Ref<TimerRecord> opening_;
};
