#pragma once
// The skills that the player has learnt are in master().skills().

#include <cstdint>
#include <optional>
#include <string>

namespace Event {
struct UpdateSkillRed {};  // the set of skills that can be learnt or upgraded may have changed
}

namespace HeroSkill {

std::optional<int> getIsCanLevelSkill();  // the first skill that can be learnt or upgraded now
std::int64_t getUnActiveSkillFight();     // the power from passive skills

void reqSkillUp(int skillId);  // requests its next level, unless the server has closed the page

}
