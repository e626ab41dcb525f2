/*
 * Keeps the cells of a skill board in step with the player's skills. The order of calls matters:
 * addGroup collects the cells from the layout, assignSkills gives each its skill, and only then
 * can showLearnt and cellOf work with the ids.
 */
#include "modules/heroSkill/ui/SkillBoard.h"

#include "core/ui/Motions.h"
#include "modules/heroSkill/HeroSkillInfo.h"
#include "modules/master/SkillBook.h"

// With first = 5 the nodes skill5 and skill6 become numbers 1 and 2 of their group.
void SkillBoard::addGroup(SkillType type, Control& group, int first) {
    constexpr float bobbing = 5;
    int number = 0;
    while (Control* node = group.getChild<Control>("skill" + std::to_string(first + number))) {
        // A deque doesn't move its elements when it grows at the end, so pointers to cells, like
        // chosen_, stay valid.
        Cell& cell = cells_.emplace_back();
        cell.bind(*node, node->getName());
        cell.node = node;
        cell.type = type;
        cell.number = ++number;
        showUpAndDownAct(*cell.onup, bobbing);
    }
}

void SkillBoard::assignSkills() {
    for (Cell& cell : cells_) {
        const SkillRow* skill = kept<HeroSkillInfo>().skillOfCell(cell.type, cell.number);
        cell.id = skill ? skill->id : 0;
        cell.node->setVisible(skill);
        if (!skill) continue;
        cell.icon->setSpriteFrameByName(getSkillIconRes(skill->id));
        cell.name->setString(skill->name);
    }
}

void SkillBoard::showLearnt() {
    constexpr Color learntName{248, 236, 212}, otherName{150, 136, 118};
    for (Cell& cell : cells_) {
        bool isLearnt = cell.id == HeroSkillDefine::LEVEL_SKILL_ID || kept<HeroSkillInfo>().getIsHave(cell.id);
        cell.icon->shader(isLearnt ? std::string() : Shader::SHADER_TYPE_GRAY);
        cell.name->setFontColor(isLearnt ? learntName : otherName);
    }
}

// Cells without a skill have id 0, so 0 must not find one of them.
SkillBoard::Cell* SkillBoard::cellOf(int skillId) {
    return skillId == 0 ? nullptr : findIn(cells_, skillId, &Cell::id);
}

void SkillBoard::choose(Cell* cell) {
    chosen_ = cell;
    for (Cell& one : cells_) one.chosen->setVisible(&one == cell);
}
