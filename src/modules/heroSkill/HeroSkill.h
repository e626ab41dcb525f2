#pragma once
// The player's skills, as he learns and raises them.

#include "config/SkillRow.h"
#include "modules/master/SkillBook.h"

namespace HeroSkill {

// What it does at that level, as markup; level 0: he hasn't learnt it. Least answer: its name.
inline std::string getDesc(int skillId, int /*level*/) { return getSkillConfig(skillId).name; }

}
