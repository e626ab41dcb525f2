#pragma once

#include "config/SkillRow.h"
#include "config/SkillUpRow.h"
#include "core/Kept.h"
#include "modules/heroSkill/HeroSkillDefine.h"

// All skills in groups, learnt or not, and the costs of their next levels: kept<HeroSkillInfo>().
class HeroSkillInfo : public NewAtLogin {
public:
    HeroSkillInfo();

    using Rows = std::vector<const SkillRow*>;
    Rows activeSkill, luomoSkill, unActiveSkill, xinfaSkill;  // sorted by id; unActive: passive

    // ---- the skill in a cell of the skill board; nullptr: none
    const SkillRow* getActiveSkillInfoByPos(int pos) const;
    const SkillRow* getLuomoInfoByPos(int pos) const;
    const SkillRow* getUnActiveSkillInfoByPos(int pos) const;
    const SkillRow* getXinfaSkillInfo(int skillId = HeroSkillDefine::XINFA_SKILL_ID) const;
    const SkillRow* skillOfCell(SkillType type, int number) const;  // numbered from 1 in each group

    // ---- one skill
    int getIsHave(int skillId) const;                     // its level; 0: not learnt
    const SkillUpRow* getLevelUpDate(int skillId) const;  // its next level; nullptr: none
    bool getIsLevelUp(int skillId) const;                 // the bag has the material for the next level
    bool isSkillLevelMax(int skillId) const;              // despite its name: true BELOW the highest level
    bool isAcitivitySkillLevelUp(int skillId) const;      // an active skill that can be upgraded now
    int levelCap() const;                                 // the highest level of active skills at the player's level

    // ---- all of them
    std::optional<int> getIsCanLevelSkill() const;  // the first that can be learnt or upgraded
    // of the active skills that can be upgraded, the one at the lowest level; else a passive one
    std::optional<int> getDefaultSkillId() const;
    std::optional<int> firstPassiveToRaise() const;
};
