/*
 * Defines the accessors of the tables for skills and their common cooldowns.
 */
#include "config/SkillRow.h"

#include "core/utils/TableLoader.h"

TABLE(skill, SkillRow)
TABLE(commoncd, SkillGroupRow)
