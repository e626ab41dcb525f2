#pragma once

#include "modules/heroSkill/ui/SkillSheet.h"

// The right side of the skill page: the selected skill, and the player's level that it needs to rise, or its top sign.
class CharSkillDesUI : public Bound {
public:
    void build(Control& describe);
    void show(SkillType type, int skillId);
    void playLevelUpEffect() { sheet_.playLevelUpEffect(); }

private:
    Child<Control> full{this, "full"};
    Child<Label> needlv{this, "full/needlv"};
    Child<DisplayObject> topSign{this, "full/qk.type.yidadaodingji"};

    SkillSheet sheet_;
};
