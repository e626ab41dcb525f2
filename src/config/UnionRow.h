#pragma once
// The war of the two factions.

#include "config/AwardRow.h"
#include "config/EquipRow.h"

struct GvgBossPlace {
    float xpos = 0, ypos = 0;
    RECORD(xpos, ypos)
};
struct GvgBossTier {
    int worldLevel = 0, tid = 0;
    RECORD(worldLevel, tid)
};

// A map of the war.
struct GvgMapRow {
    int id = 0;                      // of the table scene
    int pos_id = 0;                  // its place on the painted land, 1 to 13
    std::vector<GvgBossPlace> boss;  // where the boss of a free city stands,
    std::vector<GvgBossTier> tiers;  // and which it is: the last one below the world's level, or the first
    std::vector<AwardItem> day_award;
    RECORD(id, pos_id, boss, tiers, day_award)

    int bossAt(std::int64_t worldLevel) const;  // 0: none
};

// A post in a faction. The row's number is the post's, plus 1000 for each faction if the post is positive.
struct GvgPositionRow {
    int id = 0;
    int name = 0, title = 0;  // a text; a row of the table title
    int together_num = 0;     // calls to arms that it has for nothing, a day
    RECORD(id, name, title, together_num)
};

struct GvgBossRow {  // what the boss of a free city leaves: a row of the table award
    int id = 0, drop_award = 0;
    RECORD(id, drop_award)
};

struct GvgTogetherRow {  // the price of the first, second ... call to arms that a player buys on a day
    int id = 0, gold = 0;
    RECORD(id, gold)
};

struct GvgRankingRow {
    int id = 0, ranking_min = 0, ranking_max = 0;
    std::vector<AwardItem> award;
    RECORD(id, ranking_min, ranking_max, award)
};

struct GvgScoreRow {
    int id = 0;
    std::int64_t score = 0;
    std::vector<AwardItem> award;
    RECORD(id, score, award)
};

struct GvgPersonalTaskRow {
    int id = 0;
    int type = 0;  // GvgTaskKind
    int num = 0, describe_lang = 0;
    std::vector<AwardItem> award;
    RECORD(id, type, num, describe_lang, award)
};

struct GvgCampTaskRow {
    int id = 0;
    int type = 0;
    int num = 0, name_lang = 0, describe_lang = 0;
    std::vector<AwardItem> award;
    RECORD(id, type, num, name_lang, describe_lang, award)
};

struct MilitaryRankRow {
    int id = 0;
    std::int64_t prestige = 0;  // that one needs for it
    int prestige_name1 = 0, prestige_name2 = 0;
    std::string name_colour;
    EquipAttribs attr_list;
    RECORD(id, prestige, prestige_name1, prestige_name2, name_colour, attr_list)
};

namespace conf {
const Table<GvgMapRow>& gvg_cfg();
const Table<GvgPositionRow>& gvg_position_cfg();
const Table<GvgBossRow>& gvg_boss_cfg();
const Table<GvgTogetherRow>& gvg_together_cfg();
const Table<GvgRankingRow>& gvg_ranking_cfg();
const Table<GvgScoreRow>& gvg_score_cfg();
const Table<GvgPersonalTaskRow>& gvg_personal_task_cfg();
const Table<GvgCampTaskRow>& gvg_camp_task_cfg();
const Table<MilitaryRankRow>& military_rank_cfg();
}
