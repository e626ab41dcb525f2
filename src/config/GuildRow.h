#pragma once

#include "config/AwardRow.h"
#include "config/HeroSkillRow.h"

struct GuildLevelRow {
    int level = 0;
    std::int64_t donate = 0;     // funds that raising a guild to this level costs
    int member_num = 0;          // maximum members
    int kick_num = 0;            // members who may be expelled in a day
    int award_id = 0;            // the award that each member can claim once a day
    int buff_show = 0;           // the buff that shows `att`, `def` and `hp`
    std::vector<int> buff_attr;  // numbers for the placeholders in that buff's text
    int att = 0, def = 0, hp = 0;
    RECORD(level, donate, member_num, kick_num, award_id, buff_show, buff_attr, att, def, hp)
};

struct GuildSkillUpRow {
    int key = 0;
    int id = 0, level = 0;  // the skill, and the level to which it is raised
    int guild_level = 0;
    std::int64_t guild_donate = 0;  // the price, in the member's contribution
    RECORD(key, id, level, guild_level, guild_donate)
};

struct GuildPotRow {  // a task of all members, which fills the guild's red packet
    int id = 0;
    int times = 0;  // how often it must be done
    int language = 0;
    std::int64_t money = 0;
    RECORD(id, times, language, money)
};

// A guild's beast. `id` is also its row in the table monster. The normal beast moves to the next row as it grows; the
// super beast has level 0.
struct GuildBossRow {
    int id = 0;
    std::string name;
    int lv = 0;
    int exp = 0;            // food needed for the next row; 0: it is full-grown
    std::int64_t gold = 0;  // the price of summoning the super beast
    Awards summon_award;
    // ids of awards: the beast's loot, and what everybody on its map gets when it is killed
    int drop_show = 0, scene_show = 0;
    Awards join_award;  // for each player who has fought it
    int boss_description = 0;
    RECORD(id, name, lv, exp, gold, summon_award, drop_show, scene_show, join_award, boss_description)
};

namespace conf {
const Table<GuildLevelRow>& guild_config();
const Table<GuildSkillUpRow>& guild_skill_up();
const Table<GuildPotRow>& guild_redbag();
const Table<GuildBossRow>& guild_boss_config();
const Table<SkillAttribRow>& guild_skill_gift();  // attributes that each level of a guild skill adds
}
