/*
 * Lets the player select a skill on a board of four groups and shows its details beside it.
 * onShow() first assigns skills to the cells, then draws levels and arrows, and finally selects a
 * cell, since the choice relies on the ids in the cells. Taps and the default choice both end in
 * chooseSkill(). Later events redraw through refreshView(), which keeps the selection, or play the
 * level-up effect.
 */
#include "modules/char/ui/CharSkillUI.h"

#include "core/ui/Helpers.h"
#include "modules/heroSkill/HeroSkill.h"
#include "modules/heroSkill/HeroSkillInfo.h"
#include "modules/playerInfo/CharViews.h"

static const HeroSkillInfo& heroSkills() { return kept<HeroSkillInfo>(); }

void CharSkillUI::build() {
    board_.addGroup(ActiveSkill, *activiteskills);
    board_.addGroup(LuomoSkill, *luomoskills);
    board_.addGroup(UnActiveSkill, *deactiviteskills);
    board_.addGroup(XinfaSkill, *xinfaskills);
    for (SkillBoard::Cell& cell : board_.cells()) {
        // The lambda keeps a reference to the cell, so the board must not move its cells after
        // build(). A tap on the selected cell is ignored and doesn't replay the load effect.
        onTap(*cell.node, [this, &cell] {
            if (board_.chosen() != &cell) chooseSkill(cell);
        });
    }
    skillDes_.build(*describe);
}

void CharSkillUI::onShow(int group) {
    // How many cells come before each group, so that the cells appear one after another across the
    // groups: number 3 of UnActiveSkill gets 10 + 3 = 13. Each type on the board needs an entry,
    // as at() throws without one.
    static const std::map<SkillType, int> cellsBefore = {
        {ActiveSkill, 0}, {LuomoSkill, 6}, {UnActiveSkill, 10}, {XinfaSkill, 22}};
    board_.assignSkills();
    // Drops the selection of an earlier visit, so refreshView() below doesn't show details for it.
    board_.choose(nullptr);
    describe->setVisible(false);
    for (SkillBoard::Cell& cell : board_.cells()) {
        if (cell.id != 0) runLoadEffect(*cell.node, cellsBefore.at(cell.type) + cell.number);
    }
    refreshView();
    chooseDefaultSkill(group != 0 ? std::optional(SkillType(group)) : std::nullopt);
    listen(&CharSkillUI::onRoleSkillUpdate);
    listen<Event::UpdateSkillRed>(&CharSkillUI::refreshView);
}

// Selects a skill that can be upgraded, or else the one with the lowest level. Without a group, this is an active one.
void CharSkillUI::chooseDefaultSkill(std::optional<SkillType> group) {
    std::optional<int> ready =
        group == UnActiveSkill ? heroSkills().firstPassiveToRaise() : heroSkills().getDefaultSkillId();
    SkillBoard::Cell* readyCell = board_.cellOf(ready.value_or(0));
    // Without a group, a skill that is ready is taken whatever its type. With one, it must belong
    // to that group, or the search below decides.
    if (readyCell && (!group || readyCell->type == group)) return chooseSkill(*readyCell);

    SkillType type = group.value_or(ActiveSkill);
    SkillBoard::Cell* lowest = nullptr;
    for (SkillBoard::Cell& cell : board_.cells()) {
        if (cell.type != type || cell.id == 0) continue;
        int level = heroSkills().getIsHave(cell.id);
        // Active skills must be learnt already, while in the other groups level 0 counts too,
        // except for LEVEL_SKILL_ID.
        bool canRise = type == ActiveSkill ? level > 0 : cell.id != HeroSkillDefine::LEVEL_SKILL_ID;
        // The strict comparison keeps the first of equal cells: levels 3, 1, 1 select the second.
        if (canRise && (!lowest || level < heroSkills().getIsHave(lowest->id))) lowest = &cell;
    }
    if (lowest) chooseSkill(*lowest);
}

void CharSkillUI::chooseSkill(SkillBoard::Cell& cell) {
    board_.choose(&cell);
    skillDes_.show(cell.type, cell.id);
    runLoadEffect(*describe, 1);
}

void CharSkillUI::onRoleSkillUpdate(const Event::RoleSkillUpdate& update) {
    SkillBoard::Cell* cell = board_.cellOf(update.skillID);
    if (!cell || cell != board_.chosen()) return;  // another skill is selected
    if (cell->type != ActiveSkill && cell->type != UnActiveSkill) return;
    skillDes_.playLevelUpEffect();
}

void CharSkillUI::refreshView() {
    board_.showLearnt();
    for (SkillBoard::Cell& cell : board_.cells()) {
        bool isBelowTop = heroSkills().isSkillLevelMax(cell.id);  // despite its name
        // Passive skills skip the checks for being learnt and below the top, so getIsLevelUp()
        // alone decides about their arrow.
        bool mayRise = cell.type == UnActiveSkill || (heroSkills().getIsHave(cell.id) && isBelowTop);
        cell.onup->setVisible(mayRise && heroSkills().getIsLevelUp(cell.id));
    }
    if (const SkillBoard::Cell* chosen = board_.chosen()) skillDes_.show(chosen->type, chosen->id);
}
