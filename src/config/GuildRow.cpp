/*
 * Defines the accessors for guild levels, skills, red packet tasks and beasts.
 */
#include "config/GuildRow.h"

#include "core/utils/TableLoader.h"

TABLE(guild_config, GuildLevelRow)
TABLE(guild_skill_up, GuildSkillUpRow)
TABLE(guild_skill_gift, SkillAttribRow)
TABLE(guild_redbag, GuildPotRow)
TABLE(guild_boss_config, GuildBossRow)
