#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/heroSkill/SkillDetail.h"
#include "modules/item/ui/ItemGrid.h"

// The description of a skill, with the button to learn or upgrade it. Its layout is `skillsheet` in skills.layout.
class SkillSheet : public Bound {
public:
    struct Wording {
        int cooldown;           // number of the text around the seconds; 0: no text
        const char* afterItem;  // between the item's name and its count, for passive skills
    };
    void build(Control& describe, Wording wording, Call<void()> goToLuomo);
    SkillDetail show(SkillType type, int skillId);
    void playLevelUpEffect();
    Button& shownButton() const { return jihuo->isVisible() ? *jihuo : *raise; }

private:
    void showRows(SkillType type, const SkillDetail& detail);
    void showCost(SkillType type, const SkillDetail::Cost& cost);

    Child<Control> base{this, "base"}, icon{this, "base/icon"};
    Child<Image> skillicon{this, "base/icon/skillicon"};
    Child<Label> skillname{this, "base/skillname"}, skillstate{this, "base/skillstate"};
    Child<Label> typetitle{this, "base/typetitle"}, skilltype{this, "base/skilltype"};
    Child<Label> leveltitle{this, "base/leveltitle"}, skilllevel{this, "base/skilllevel"};
    Child<Label> cdtitle{this, "base/cdtitle"}, skillcd{this, "base/skillcd"};
    Child<Control> des2{this, "des2"}, levelup{this, "levelup"}, luomoCon{this, "luomoCon"};
    Child<Label> effect{this, "des1/skilldescribe"}, nextEffect{this, "des2/skilldescribe"};
    Child<ItemGrid> grid{this, "levelup/grid"};
    Child<Label> txtcon{this, "levelup/txtcon"};
    Child<Button> raise{this, "levelup/levelup"}, jihuo{this, "levelup/jihuo"}, gotoluomo{this, "luomoCon/gotoluomo"};

    Wording wording_{};
    int skillId_ = 0, effectsPlayed_ = 0;
};
