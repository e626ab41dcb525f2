#pragma once

#include "core/utils/Conf.h"
#include "protocol/Award.h"

#include <optional>

enum class DupType : int {
    NONE = 0,
    STRESS = 1,  // the tower: a dungeon for each floor
    EXP,         // experience, in waves
    VIP,
    STORY,
    ADVANCE,  // each ADVANCE type gives materials for one growth line
    ADVANCEzhanji,
    ADVANCExianyu,
    ADVANCElingwu,
    ADVANCEshenbing,
    ADVANCEfaqi,
    ADVANCElingchong,
    XP = 14,  // teaches a newcomer the rage skill
    SKILL3,   // teaches a newcomer auto-fight
    ADVANCElingqi = 18,
    MELTING,  // no dungeon: opens the furnace
    GuildDup = 24,
    MATCH = 100,  // for teams
    MARRY = 110,
};

constexpr bool isAdvanceKind(DupType kind) {
    return (kind >= DupType::ADVANCE && kind <= DupType::ADVANCElingchong) || kind == DupType::ADVANCElingqi;
}

// A wave, or one stage of a dungeon without waves. In a cell: index,total_time,fight,monster,count
struct DupMission {
    int index = 1;
    int total_time = 0;          // seconds; without waves, the first stage's time is for the whole run
    std::int64_t fight = 0;      // recommended power
    int monster = 0, count = 1;  // the monsters that the stand-in spawns
    RECORD(index, total_time, fight, monster, count)
};

struct DupRow {
    int id = 0;
    std::string name;
    DupType type{};
    std::vector<int> scrnes;  // its maps
    int enter_lev = 1, vip_lv = 0;
    int auto_fight = 1;
    int start_countdown = 1;  // auto-fight starts at once, except in STRESS and MATCH; 0: after the countdown
    int countdown_seconds = 0;
    int first_award = 0, pass_award = 0, drop_award = 0;  // ids in the table award; 0: none
    std::vector<DupMission> mission_list;
    std::int64_t recommend_fighting = 0;

    // Advance dungeons
    int level_step = 0;           // difficulty, from 1; 0: the dungeon isn't listed
    int pass_time = 0;            // milliseconds: a faster run earns a star
    double pass_hp = 0;           // the share of life that the player must keep for another star
    std::vector<int> star3_show;  // items that three stars may bring
    RECORD(id, name, type, scrnes, enter_lev, vip_lv, auto_fight, start_countdown, countdown_seconds, first_award,
           pass_award, drop_award, mission_list, recommend_fighting, level_step, pass_time, pass_hp, star3_show)
};

// Replaces the awards of advance dungeons on a special server.
struct DupSpecialRow {
    int id = 0;
    int first_award = 0, pass_award = 0;
    RECORD(id, first_award, pass_award)
};

// A block of five waves of the experience dungeon or the guild's.
struct DupBlockRow {
    int no = 0;  // the last wave
    int dup_monster = 0;
    int dup_award = 0;    // the experience dungeon's gift for all five
    int exp_award = 0;    // for the first wave; the others have the next four ids
    int dup_icon_id = 0;  // its picture in the guild's dungeon
    RECORD(no, dup_monster, dup_award, exp_award, dup_icon_id)
};

struct GuildDupAwardRow {
    int id = 0;
    int type = 0;  // the last wave of a block of five
    int num = 1;   // members who must have passed that wave
    Awards award;
    RECORD(id, type, num, award)
};

// A floor of the tower, by its dungeon.
struct DupPressureRow {
    int id = 0;
    int chapter = 1;  // from 1 without gaps
    int pass_id = 0;  // the floor's number
    int next_id = 0;  // 0: last floor
    int boss_id = 0;
    std::int64_t fighting = 0;
    int scale = 10000;  // of the boss's model, in ten-thousandths
    float offsetX = 0, offsetY = 0;
    int title_id = 0;
    std::int64_t initial_by = 0, last_by = 0;  // for a gold floor: bound gold for one hit, and for the whole floor
    RECORD(id, chapter, pass_id, next_id, boss_id, fighting, scale, offsetX, offsetY, title_id, initial_by, last_by)
};

// How the tower presents one of its awards, by item.
struct PressureShowRow {
    int id = 0;
    int first = 0;  // of several awards, the one with the smallest number is shown
    int icon = 0;   // a title's picture; 0: effect_id is shown
    int effect_id = 0, bj_effect_id = 0;
    float X_position = 0, Y_position = 0;
    std::int64_t zhanli = 0;  // the power that the award gives
    RECORD(id, first, icon, effect_id, bj_effect_id, X_position, Y_position, zhanli)
};

// The boss of a VIP dungeon, as its page shows it.
struct DupVipRow {
    int id = 0;
    int modle = 0;                                  // an id in the table monster
    float suofang = 1, pianyi_x = 0, pianyi_y = 0;  // scale and shift
    RECORD(id, modle, suofang, pianyi_x, pianyi_y)
};

// Prices of a day's additional attempts at advance dungeons, in order.
struct AdvancePriceRow {
    int id = 0;
    int gold = 0;
    RECORD(id, gold)
};

struct LevelRow {
    int id = 0;
    int physical = 0;  // the stamina that reaching this level gives
    RECORD(id, physical)
};

namespace conf {
const Table<DupRow>& duplicate();
const Table<DupSpecialRow>& dup_special_config();
const Table<DupBlockRow>& dup_exp();
const Table<DupBlockRow>& guild_duplicate();
const Table<GuildDupAwardRow>& dup_guild_award();
const Table<DupPressureRow>& dup_pressure();
const Table<PressureShowRow>& pressure_show();
const Table<DupVipRow>& dup_vip();
const Table<AdvancePriceRow>& jinjie_num_config();
const Table<LevelRow>& level_cfg();
}

namespace Dup {

std::optional<int> getDupIdByMapId(int mapId);
DupType getDupType(int dupId);  // NONE: no such dungeon
std::vector<const DupRow*> getDupByType(DupType kind);

}
