#pragma once

#include "config/SkillRow.h"
#include "config/SkillUpRow.h"
#include "core/Kept.h"
#include "modules/heroSkill/HeroSkillDefine.h"

// The player's skills by groups, and what their next levels take: moduleInfo<HeroSkillInfo>(). It keeps nothing of the
// server's; each answer comes from his skills, his level and his bag as they are now.
class HeroSkillInfo {
public:
    HeroSkillInfo();

    using Rows = std::vector<const SkillRow*>;
    Rows activeSkill, luomoSkill, unActiveSkill, xinfaSkill;  // by rising id

    // ---- the skill of a place on the board; nullptr: the tables have none
    const SkillRow* getActiveSkillInfoByPos(int pos) const;
    const SkillRow* getLuomoInfoByPos(int pos) const;
    const SkillRow* getUnActiveSkillInfoByPos(int pos) const;
    const SkillRow* getXinfaSkillInfo(int skillId = HeroSkillDefine::XINFA_SKILL_ID) const;
    const SkillRow* skillOfCell(SkillType type, int number) const;  // each group counts its cells from 1

    // ---- one skill
    int getIsHave(int skillId) const;                     // its level; 0: it isn't learnt
    const SkillUpRow* getLevelUpDate(int skillId) const;  // its next level; nullptr: there is none
    bool getIsLevelUp(int skillId) const;                 // the bag holds what that takes
    bool isSkillLevelMax(int skillId) const;              // true while it is BELOW its cap
    bool isAcitivitySkillLevelUp(int skillId) const;      // an active skill that he can raise now
    int levelCap() const;                                 // of active skills, at his level

    // ---- all of them
    std::optional<int> getIsCanLevelSkill() const;  // the first that can be learnt or raised
    std::optional<int> getDefaultSkillId() const;   // the same, but of the active ones the lowest in level
    std::optional<int> firstPassiveToRaise() const;

    SkillType wanted = ActiveSkill;  // the group for whose sake he comes to the skills' page next
};
