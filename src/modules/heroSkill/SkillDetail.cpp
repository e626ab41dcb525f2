/*
 * Builds the description of one skill for display, from the config rows and the player's current
 * state. describeSkill is the entry: it fills in the cooldown and hands the rest to one function
 * for each kind of skill, with the skill LEVEL_SKILL_ID split off from the other passive ones.
 * Learnt levels come from HeroSkillInfo and material counts from the bag. Nothing is stored here,
 * so a caller has to ask again after a level or the bag has changed.
 */
#include "modules/heroSkill/SkillDetail.h"

#include "modules/heroSkill/HeroSkillInfo.h"
#include "modules/luomo/LuoMo.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "protocol/PlayerProtocol.h"

// The texts are indexed by level. A level past the last text gives an empty string instead of
// reading beyond the vector.
static std::string textOfLevel(int skillId, int level) {
    const std::vector<SkillLevelText>& texts = conf::skill_des().at(skillId).index;
    return level < std::ssize(texts) ? texts[std::size_t(level)].des : "";
}

// Empty if there is no next level. A next level of 1 means that the skill isn't learnt yet, so the
// cost is marked as one for learning.
static std::optional<SkillDetail::Cost> costOfNextLevel(int skillId) {
    const SkillUpRow* next = kept<HeroSkillInfo>().getLevelUpDate(skillId);
    if (!next) return {};
    return SkillDetail::Cost{next->item_id, Bag::getCntByItemTId(next->item_id), next->item_num, next->level == 1};
}

static void describeActive(SkillDetail& detail, int skillId) {
    const HeroSkillInfo& skills = kept<HeroSkillInfo>();
    int level = skills.getIsHave(skillId);
    // A skill at level 0 shows the effect of level 1, what the player would get by learning it.
    detail.effect = getSkillDesc(skillId, std::max(level, 1));
    if (level == 0) {
        detail.state = SkillState::notLearnt;
        return;
    }
    detail.level = {level, skills.levelCap()};
    const SkillUpRow* next = skills.getLevelUpDate(skillId);
    if (next) detail.nextEffect = getSkillDesc(skillId, next->level);
    // Below the cap the state stays empty and only the cost is added.
    if (skills.isSkillLevelMax(skillId)) {  // true below the highest level, despite its name
        detail.cost = costOfNextLevel(skillId);
        return;
    }
    // At the cap the cost stays empty. A further level may still exist in the config: then its
    // effect is shown too, with the player's level it waits for.
    detail.state = SkillState::atTop;
    detail.isAtTop = true;
    if (next) detail.levelNeeded = next->need_level;
}

static void describeInnerArt(SkillDetail& detail, int skillId) {
    LuoMoStatus status = LuoMo::getLuoMoStatus(skillId);
    detail.effect = textOfLevel(skillId, 1);
    detail.leadsToLuomo = status != ALREADY_GETED;
    if (status == ALREADY_GETED) detail.state = SkillState::obtained;
    else detail.state = status == CAN_GETED ? SkillState::obtainable : SkillState::notLearnt;
}

static void describeLevelSkill(SkillDetail& detail, int skillId) {
    // This skill's level is the player's own, so both numbers are the same and there is never a
    // cost.
    int level = int(master().attributes().level);
    detail.state = SkillState::atTop;
    detail.level = {level, level};
    detail.effect = textOfLevel(skillId, 0);
}

static int highestLevelOf(int skillId) {
    int highest = 0;
    for (const SkillUpRow& row : conf::skill_up().rows()) {
        if (row.id == skillId) highest = std::max(highest, row.level);
    }
    return highest;
}

static void describePassive(SkillDetail& detail, int skillId) {
    int level = kept<HeroSkillInfo>().getIsHave(skillId);
    detail.effect = textOfLevel(skillId, level);
    detail.cost = costOfNextLevel(skillId);
    // The cost is empty when there is no next level, so the two fields are filled or left out
    // together.
    if (detail.cost) detail.nextEffect = textOfLevel(skillId, level + 1);
    if (level == 0) {
        detail.state = SkillState::notLearnt;
        return;
    }
    // The maximum is the highest row in the config, unlike active skills, whose maximum is
    // levelCap().
    detail.level = {level, highestLevelOf(skillId)};
    detail.isAtTop = level >= detail.level->max;
    if (detail.isAtTop) detail.state = SkillState::atTop;
}

static void describeXinfa(SkillDetail& detail, int skillId) {
    detail.effect = textOfLevel(skillId, 1);
    detail.state = kept<HeroSkillInfo>().getIsHave(skillId) ? SkillState::atTop : SkillState::notLearnt;
}

SkillDetail describeSkill(SkillType type, int skillId) {
    SkillDetail detail;
    // The config holds milliseconds: 1500 becomes 1.5 seconds. Passive skills get no cooldown.
    if (type != UnActiveSkill) detail.cooldown = conf::skill().at(skillId).cd / 1000.0;
    if (type == ActiveSkill) describeActive(detail, skillId);
    else if (type == LuomoSkill) describeInnerArt(detail, skillId);
    else if (type == XinfaSkill) describeXinfa(detail, skillId);
    else if (skillId == HeroSkillDefine::LEVEL_SKILL_ID) describeLevelSkill(detail, skillId);
    else describePassive(detail, skillId);
    return detail;
}
