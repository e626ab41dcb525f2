/*
 * Sorts the skill table into four groups by position and answers what can be shown, learnt or
 * raised. The groups are filled once and point into the table, while levels, books and the
 * player's level are read at each call, so nothing here goes stale. The questions build on each
 * other: getLevelUpDate finds the next level's cost, getIsLevelUp looks for it in the bag, and
 * isAcitivitySkillLevelUp adds career and level cap. Passive skills need only the cost.
 */
#include "modules/heroSkill/HeroSkillInfo.h"

#include "config/HeroSkillRow.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/SkillBook.h"

static constexpr int lastUnActivePos = 40, beyondAnyLevel = 999;

HeroSkillInfo::HeroSkillInfo() {
    for (const SkillRow& row : conf::skill().rows()) {
        if (row.pos >= SKILL_POS_1 && row.pos <= SKILL_POS_4) activeSkill.push_back(&row);
        else if (row.pos >= SKILL_POS_ROMO_1 && row.pos <= SKILL_POS_ROMO_3) luomoSkill.push_back(&row);
        else if (row.pos >= HeroSkillDefine::FIRST_UNACTIVE_POS && row.pos <= lastUnActivePos)
            unActiveSkill.push_back(&row);
        else if (row.pos == SKILL_POS_XINFA) xinfaSkill.push_back(&row);
    }
    for (Rows* group : {&activeSkill, &luomoSkill, &unActiveSkill, &xinfaSkill}) {
        // skillToShow and the searches for a first skill depend on this order by id.
        std::ranges::sort(*group, {}, &SkillRow::id);
    }
}

// ---- the board

static bool isOfHisCareer(const SkillRow& skill) { return skill.carrer == master().attributes().sex + 1; }

// The learnt skill with the highest id. If none is learnt, the one with the lowest id.
static const SkillRow* skillToShow(const HeroSkillInfo::Rows& group, auto fits) {
    const SkillRow* shown = nullptr;
    for (const SkillRow* skill : group) {
        // The first skill that fits is taken in any case, a later one only if it is learnt. Of ids
        // 11, 12 and 13 with the first two learnt, 12 remains; with none learnt, 11. Null if none
        // fits.
        if (fits(*skill) && (!shown || master().skills().skillList.contains(skill->id))) shown = skill;
    }
    return shown;
}

const SkillRow* HeroSkillInfo::getActiveSkillInfoByPos(int pos) const {
    return skillToShow(activeSkill, [pos](const SkillRow& skill) { return skill.pos == pos && isOfHisCareer(skill); });
}

const SkillRow* HeroSkillInfo::getLuomoInfoByPos(int pos) const {
    return skillToShow(luomoSkill, [pos](const SkillRow& skill) { return skill.pos == pos; });
}

const SkillRow* HeroSkillInfo::getUnActiveSkillInfoByPos(int pos) const {
    return findIn(unActiveSkill, pos, &SkillRow::pos);
}

const SkillRow* HeroSkillInfo::getXinfaSkillInfo(int skillId) const {
    return findIn(xinfaSkill, skillId, &SkillRow::id);
}

const SkillRow* HeroSkillInfo::skillOfCell(SkillType type, int number) const {
    switch (type) {
    case ActiveSkill: return getActiveSkillInfoByPos(number);
    case LuomoSkill: return getLuomoInfoByPos(SKILL_POS_ROMO + number - 1);
    // Cells count from 1: cell 1 is position 31 and cell 10 is position 40, the last of the group.
    case UnActiveSkill: return getUnActiveSkillInfoByPos(HeroSkillDefine::FIRST_UNACTIVE_POS + number - 1);
    case XinfaSkill: return getXinfaSkillInfo();
    }
    return nullptr;
}

// ---- one skill

int HeroSkillInfo::getIsHave(int skillId) const {
    auto* skill = findIn(master().skills().skillList, skillId);
    return skill ? std::max(0, skill->skillLevel) : 0;
}

const SkillUpRow* HeroSkillInfo::getLevelUpDate(int skillId) const {
    // A skill at level 3 looks up level 4, and one not learnt looks up level 1, so learning is
    // treated as a level-up. The limit keeps the addition from overflowing.
    return conf::skillUp(skillId, std::min(getIsHave(skillId), beyondAnyLevel) + 1);
}

bool HeroSkillInfo::getIsLevelUp(int skillId) const {
    const SkillUpRow* next = getLevelUpDate(skillId);
    return next && Bag::getCntByItemTId(next->item_id) >= next->item_num;
}

int HeroSkillInfo::levelCap() const {
    // The lower of two limits: with 100 mastery rows a player of level 60 has cap 60, and one of
    // level 120 has cap 100.
    return int(std::min<std::int64_t>(master().attributes().level, std::ssize(conf::skill_up_mastery().rows())));
}

// True while there is room to rise: with cap 60, level 59 gives true and level 60 false.
bool HeroSkillInfo::isSkillLevelMax(int skillId) const { return getIsHave(skillId) < levelCap(); }

bool HeroSkillInfo::isAcitivitySkillLevelUp(int skillId) const {
    // Level 0 fails here, so an active skill must be learnt before it counts. A passive one counts
    // from level 0.
    return isOfHisCareer(getSkillConfig(skillId)) && getIsHave(skillId) && isSkillLevelMax(skillId) &&
           getIsLevelUp(skillId);
}

// ---- all of them

std::optional<int> HeroSkillInfo::firstPassiveToRaise() const {
    for (const SkillRow* skill : unActiveSkill) {
        if (getIsLevelUp(skill->id)) return skill->id;
    }
    return {};
}

std::optional<int> HeroSkillInfo::getIsCanLevelSkill() const {
    for (const SkillRow* skill : activeSkill) {
        if (isAcitivitySkillLevelUp(skill->id)) return skill->id;
    }
    return firstPassiveToRaise();
}

std::optional<int> HeroSkillInfo::getDefaultSkillId() const {
    std::optional<int> lowest;
    for (const SkillRow* skill : activeSkill) {
        // The first candidate only has to be below 999, each later one strictly below the best so
        // far. With levels 5, 3 and 3 the second wins, as a tie keeps the lower id.
        int toBeat = lowest ? getIsHave(*lowest) : beyondAnyLevel;
        if (isAcitivitySkillLevelUp(skill->id) && getIsHave(skill->id) < toBeat) lowest = skill->id;
    }
    return lowest ? lowest : firstPassiveToRaise();
}
