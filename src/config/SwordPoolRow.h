#pragma once

#include "config/AwardRow.h"
#include "config/DupRow.h"
#include "config/EquipRow.h"

// Attributes that only the pool gives. Each raises another attribute, in hundredths of a percent.
constexpr int firstPoolAttribute = 40, lastPoolAttribute = 45;

struct PoolLevelRow {
    int id = 0;                        // level, from 0
    std::int64_t lv_exp = 0;           // experience to leave this level
    std::vector<int> model;            // the swords that can be worn at this level, the newest last
    EquipAttribs add_property;         // normal attributes that it gives
    EquipAttribs activation_property;  // attributes that only the pool gives
    Awards award_list;                 // given for leaving this level
    RECORD(id, lv_exp, model, add_property, activation_property, award_list)
};

struct PoolEventRow {
    // Dungeons are recommended first, guild quests last.
    enum Group : int { none, dungeon, dailyQuest, team, guildQuest };
    int id = 0;
    std::string name;
    int exp = 0;            // experience per event
    int liveness = 0;       // activity points per event, which open boxes
    int spirit = 0;         // spirit per event, for the inner arts
    int basics_number = 0;  // how often it counts per day
    int max_numb = 0;       // how often it counts per day if the player buys attempts
    int funcid = 0;         // the function that must be open
    Group type_id{};
    DupType act_type{};  // for dungeons: their type
    int sort = 0;
    RECORD(id, name, exp, liveness, spirit, basics_number, max_numb, funcid, type_id, act_type, sort)
};

struct PoolBoxRow {
    static constexpr int last = 5;

    int id = 0;
    int value = 0;  // the activity points that open the box
    Awards award;
    RECORD(id, value, award)
};

// An extra item in a box, with its model.
struct PoolExtraRow {
    int id = 0;
    int item_id = 0, item_num = 1, modle_id = 0;
    float x = 0, y = 0;
    RECORD(id, item_id, item_num, modle_id, x, y)
};

struct PoolPrizeRow {
    int id = 0;
    int lv = 0;  // the pool's level that gives the item
    int item_id = 0;
    RECORD(id, lv, item_id)
};

namespace conf {
const Table<PoolLevelRow>& romo_data();
const Table<PoolEventRow>& romo_retrieve();
const Table<PoolBoxRow>& romo_award_cfg();
const Table<PoolExtraRow>& romo_extra_cfg();
const Table<PoolPrizeRow>& jianchi_equipment();
}
