/*
 * Defines the accessors for skill effects, practice levels and bought attributes.
 */
#include "config/HeroSkillRow.h"

#include "core/utils/TableLoader.h"

TABLE(skill_up_effect, SkillEffectRow)
TABLE(skill_up_mastery, SkillMasteryRow)
TABLE(skill_gift, SkillAttribRow)
