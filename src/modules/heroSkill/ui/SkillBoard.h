#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/heroSkill/HeroSkillDefine.h"

#include <deque>

// The cells of the player's skills, in groups, with one selected.
class SkillBoard {
public:
    struct Cell : Bound {
        Child<Image> icon{this, "icon"};
        Child<Label> name{this, "name"};
        Child<DisplayObject> chosen{this, "chosen"};
        Child<DisplayObject> onup{this, "onup"};  // an arrow, if the skill can be learnt or upgraded
        Ref<Control> node;
        SkillType type{};
        int number = 0;  // within its group, from 1
        int id = 0;      // 0: there is no skill for this cell
    };

    // Uses the group's children "skill<first>", "skill<first + 1>" and so on, until one is missing.
    void addGroup(SkillType type, Control& group, int first = 1);
    void assignSkills();
    void showLearnt();

    std::deque<Cell>& cells() { return cells_; }
    Cell* cellOf(int skillId);
    Cell* chosen() const { return chosen_; }
    void choose(Cell* cell);  // null: none

private:
    std::deque<Cell> cells_;
    Cell* chosen_ = nullptr;
};
