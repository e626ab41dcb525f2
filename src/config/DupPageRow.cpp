/*
 * Provides the figures on advance dungeon pages and the guild waves' minimum levels.
 */
#include "config/DupPageRow.h"

#include "core/utils/TableLoader.h"

TABLE(dup_jinjie, AdvanceFigureRow)
TABLE(guild_exp_monster_limit, GuildWaveLimitRow)
