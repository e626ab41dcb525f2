#pragma once

#include "modules/char/ui/CharSkillDesUI.h"
#include "modules/heroSkill/ui/SkillBoard.h"
#include "modules/master/SkillBook.h"

// All skills, with an arrow on those that can be upgraded, and the selected one beside them. At first it is the one
// most worth upgrading.
class CharSkillUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int group);  // the SkillType of the selected skill; 0: any

private:
    void build() override;
    void chooseDefaultSkill(std::optional<SkillType> group);
    void chooseSkill(SkillBoard::Cell& cell);
    void onRoleSkillUpdate(const Event::RoleSkillUpdate& update);
    void refreshView();

    Child<Control> activiteskills{this, "activiteskills"}, luomoskills{this, "luomoskills"};
    Child<Control> deactiviteskills{this, "deactiviteskills"}, xinfaskills{this, "xinfaskills"};  // the former: passive
    Child<Control> describe{this, "describe"};

    SkillBoard board_;
    CharSkillDesUI skillDes_;
};
