#pragma once
// What other features may ask of the player's own skills. What he has learnt is in master().skills().

#include <cstdint>
#include <optional>
#include <string>

namespace Event {
struct UpdateSkillRed {};  // a skill may be ready to be learnt or raised now, or no longer
}

namespace HeroSkill {

std::optional<int> getIsCanLevelSkill();  // the first skill that can be learnt or raised now
std::int64_t getUnActiveSkillFight();     // what his passive skills are worth

void reqSkillUp(int skillId);  // asks the server for its next level, unless the page is closed

}
