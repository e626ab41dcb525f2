#pragma once

#include "core/ui/SharedEffects.h"
#include "platform/base/Geometry.h"

#include <string>

// Luomo: the inner arts' halos; UnActive: passive; Xinfa: the rage skill.
enum SkillType { ActiveSkill = 1, LuomoSkill, UnActiveSkill, XinfaSkill };

enum class SkillState { obtained, atTop, notLearnt, obtainable, practising, practised };

namespace HeroSkillDefine {

constexpr int XINFA_SKILL_ID = 5;
constexpr int LEVEL_SKILL_ID = 372;  // a passive skill that always has the player's own level
constexpr int FIRST_UNACTIVE_POS = 31;
constexpr int LEVEL_UP_EFFECT = effects::levelUp;

std::string SkillTypeTxt(SkillType type);
std::string SkillStateTxt(SkillState state);
Color SkillStateColor(SkillState state);

}
