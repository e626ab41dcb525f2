#include "config/DupRow.h"

#include "core/utils/TableLoader.h"

TABLE(duplicate, DupRow)
TABLE(dup_special_config, DupSpecialRow)
TABLE(dup_exp, DupBlockRow)
TABLE(guild_duplicate, DupBlockRow)
TABLE(dup_guild_award, GuildDupAwardRow)
TABLE(dup_pressure, DupPressureRow)
TABLE(pressure_show, PressureShowRow)
TABLE(dup_vip, DupVipRow)
TABLE(jinjie_num_config, AdvancePriceRow)
TABLE(level_cfg, LevelRow)
