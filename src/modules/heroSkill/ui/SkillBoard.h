#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/heroSkill/HeroSkillDefine.h"

#include <deque>

// The cells of the player's skills, group by group, of which one is chosen. Skills that he hasn't learnt are grey.
class SkillBoard {
public:
    struct Cell : Bound {
        Child<Image> icon{this, "icon"};
        Child<Label> name{this, "name"};
        Child<DisplayObject> chosen{this, "chosen"}, onup{this, "onup"};  // the arrow of one that can be raised
        Ref<Control> node;
        SkillType type{};
        int number = 0;  // in its group, from 1
        int id = 0;      // 0: the tables have no skill for it
    };

    // Takes the group's children "skill<first>", "skill<first + 1>" ... as far as it has them.
    void addGroup(SkillType type, Control& group, int first = 1);
    void assignSkills();  // each cell takes the skill of its place
    void showLearnt();

    std::deque<Cell>& cells() { return cells_; }
    Cell* cellOf(int skillId);
    Cell* chosen() const { return chosen_; }
    void choose(Cell* cell);  // or none

private:
    std::deque<Cell> cells_;
    Cell* chosen_ = nullptr;
};
