#pragma once
// The war of the two factions.

#include "config/AwardRow.h"
#include "config/EquipRow.h"
#include "platform/base/Geometry.h"

struct GvgBossTier {
    int worldLevel = 0, tid = 0;
    RECORD(worldLevel, tid)
};

struct GvgMapRow {
    int id = 0;                      // its id in the table scene
    int pos_id = 0;                  // its position on the painted map, 1 to 13
    std::vector<Vec2> boss;          // where the boss of a free city stands
    std::vector<GvgBossTier> tiers;  // the last one that the world level exceeds applies; if it exceeds none, the first
    Awards day_award;
    int limit_num = 40;  // half of it is shown as each faction's maximum; not enforced
    RECORD(id, pos_id, boss, tiers, day_award, limit_num)

    int bossAt(std::int64_t worldLevel) const;  // 0: none
};

// An office in a faction. The id is 1000 x faction + a number. A row with a negative id applies to both factions.
struct GvgPositionRow {
    int id = 0;
    int name = 0;          // a text
    int together_num = 0;  // free calls to arms per day
    RECORD(id, name, together_num)
};

struct GvgBossRow {  // the loot of a free city's boss: a row of the table award
    int id = 0, drop_award = 0;
    RECORD(id, drop_award)
};

struct GvgTogetherRow {  // the price of a bought call to arms: id 1 for a player's first on a day, 2 for the second
    int id = 0, gold = 0;
    RECORD(id, gold)
};

struct GvgRankingRow {
    int id = 0, ranking_min = 0, ranking_max = 0;
    Awards award;
    RECORD(id, ranking_min, ranking_max, award)
};

// The title and the costume are items, too; 0: none.
struct GvgWeekRankingRow {
    int id = 0, ranking_min = 0, ranking_max = 0;
    Awards award;
    int title_z = 0, dress = 0;
    RECORD(id, ranking_min, ranking_max, award, title_z, dress)
};

struct GvgScoreRow {
    int id = 0;
    std::int64_t score = 0;
    Awards award;
    RECORD(id, score, award)
};

struct GvgPersonalTaskRow {
    int id = 0;
    int type = 0;  // a PersonalTaskKind
    int num = 0, describe_lang = 0;
    Awards award;
    RECORD(id, type, num, describe_lang, award)
};

struct GvgCampTaskRow {
    int id = 0;
    int type = 0;
    int num = 0, name_lang = 0, describe_lang = 0;
    Awards award;
    RECORD(id, type, num, name_lang, describe_lang, award)
};

struct MilitaryRankRow {
    int id = 0;
    std::int64_t prestige = 0;                   // needed for this rank
    int prestige_name1 = 0, prestige_name2 = 0;  // texts: the first and the second part of its name
    std::string name_colour;
    EquipAttribs attr_list;
    RECORD(id, prestige, prestige_name1, prestige_name2, name_colour, attr_list)
};

// A chapter of the rules: a painting, and the text over it.
struct GvgRaidersRow {
    int id = 0, name = 0;
    std::string jpg;
    int info = 0;
    RECORD(id, name, jpg, info)
};

struct RequiredTalent {
    int id = 0, grade = 0;
    RECORD(id, grade)
};

// A talent, on a tree that grows from left to right. Each grade takes a point.
struct TalentRow {
    static constexpr int paramResetPrice = 314;  // the row of system_param with the price of a reset

    int id = 0, name = 0, des = 0;
    int icon1 = 0;                                  // ui/icon/talent/<icon1>.png
    int best = 0;                                   // its node: 0 small, 1 big, 2 special
    int position_layer = 1, position_location = 1;  // its column, and its position in the column, from above
    int max_lv = 1, use_point = 0;                  // use_point: points that must be spent on other talents first
    std::vector<RequiredTalent> front_id;           // talents that must be learnt first
    EquipAttribs attrs;                             // added by each grade
    RECORD(id, name, des, icon1, best, position_layer, position_location, max_lv, use_point, front_id, attrs)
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
const Table<GvgWeekRankingRow>& gvg_cs_ranking_cfg();
const Table<GvgRaidersRow>& gvg_raiders_cfg();
const Table<TalentRow>& talent_data();
}
