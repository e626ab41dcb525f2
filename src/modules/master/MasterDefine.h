#pragma once

#include <cstdint>

// The positions of skills: attack buttons, the rage skill, and the halos, of which one is active.
enum SkillPos {
    SKILL_POS_1 = 1,
    SKILL_POS_2,
    SKILL_POS_3,
    SKILL_POS_4,
    SKILL_POS_XINFA = 11,  // the rage skill
    SKILL_POS_ROMO_1 = 21,
    SKILL_POS_ROMO_2,
    SKILL_POS_ROMO_3,
    SKILL_POS_ROMO = SKILL_POS_ROMO_1,
};
constexpr int haloPositions[] = {SKILL_POS_ROMO_1, SKILL_POS_ROMO_2, SKILL_POS_ROMO_3};
// The players who have a skill: their sex plus 1. Skills of career 0 are for everybody.
enum SkillCareer { SKILL_CARRER_WOMAN = 1, SKILL_CARRER_MAN = 2 };

constexpr int DEFAULT_CRITICAL_DAMAGE = 150;  // percent, for all players

// Each known gain of experience is below this. A gain over several levels can't be computed, and counts as more.
constexpr std::int64_t EXP_LOG_LIMIT = 1'000'000'000'000;
