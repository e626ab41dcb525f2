#pragma once
// Numbers of the main player's record.

#include <cstdint>

// Where a skill lies: the attack buttons, the inner art, and the halos, of which one shines.
enum SkillPos {
    SKILL_POS_1 = 1,
    SKILL_POS_2,
    SKILL_POS_3,
    SKILL_POS_4,
    SKILL_POS_XINFA = 11,
    SKILL_POS_ROMO_1 = 21,
    SKILL_POS_ROMO_2,
    SKILL_POS_ROMO_3,
    SKILL_POS_ROMO = SKILL_POS_ROMO_1,
};
constexpr int haloPositions[] = {SKILL_POS_ROMO_1, SKILL_POS_ROMO_2, SKILL_POS_ROMO_3};
// Whose a skill is: his sex plus 1. Skills of career 0 are everybody's.
enum SkillCareer { SKILL_CARRER_WOMAN = 1, SKILL_CARRER_MAN = 2 };

constexpr int DEFAULT_CRITICAL_DAMAGE = 150;  // percent that everybody's critical hits do

// A gain of experience beyond this is none to be written out: it stands for several levels at once.
constexpr std::int64_t EXP_LOG_LIMIT = 1'000'000'000'000;
