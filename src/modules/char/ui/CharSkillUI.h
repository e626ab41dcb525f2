#pragma once

#include "modules/char/ui/CharSkillDesUI.h"
#include "modules/heroSkill/ui/SkillBoard.h"
#include "modules/master/SkillBook.h"

// The skill page of the character window: a board of the player's skills with an arrow on each that he can raise, and
// beside it the chosen one. It chooses by itself the skill that is most worth his books.
class CharSkillUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void chooseDefaultSkill();
    void chooseSkill(SkillBoard::Cell& cell);
    void onRoleSkillUpdate(const Event::RoleSkillUpdate& update);
    void refreshView();

    Child<Control> activiteskills{this, "activiteskills"}, luomoskills{this, "luomoskills"};
    Child<Control> deactiviteskills{this, "deactiviteskills"}, xinfaskills{this, "xinfaskills"};
    Child<Control> describe{this, "describe"};

    SkillBoard board_;
    CharSkillDesUI skillDes_;
};
