#pragma once

#include "config/FigureRow.h"

enum CarnivalGoal {
    OPEN_SEVEN_DAY_LEVEL = 1,
    OPEN_SEVEN_DAY_EQUIP,
    OPEN_SEVEN_DAY_1V1_FIGHT,
    OPEN_SEVEN_DAY_RUNE = 5,
    OPEN_SEVEN_DAY_FIGHT,  // the player's power
    OPEN_SEVEN_DAY_STONE,
    OPEN_SEVEN_DAY_STRONG,
    OPEN_SEVEN_DAY_1V1_RANK,
    OPEN_SEVEN_DAY_KILL,
    OPEN_SEVEN_DAY_CONVOY,
    OPEN_SEVEN_DAY_CONVOY_ROB,
    OPEN_SEVEN_DAY_TEAM_DUP,
    OPEN_SEVEN_DAY_PASS_DUP,
    OPEN_SEVEN_DAY_RIDE,  // the mount's step
    OPEN_SEVEN_DAY_WING,
    OPEN_SEVEN_DAY_ARMS,        // the divine weapon's step
    OPEN_SEVEN_DAY_EXTKUNG,     // the artifact's step
    OPEN_SEVEN_DAY_PET_ARMOUR,  // the pet's step
    OPEN_SEVEN_DAY_PET_ARMS,    // the step of the pet's weapon
    OPEN_SEVEN_DAY_PET_RIDE,    // the step of the pet's mount
    OPEN_SEVEN_DAY_TREAS,
    OPEN_SEVEN_DAY_PAY,
    OPEN_SEVEN_DAY_ELITE_BOSS,
    OPEN_SEVEN_DAY_EXP_DUP
};

struct CarnivalRow {
    int id = 0;
    int type = 0;   // the day
    int order = 0;  // its position among tasks in the same state
    int desc = 0;   // the text that explains the task
    CarnivalGoal task_type{};
    std::int64_t task_value = 0;  // the number, growth-line step or dungeon that must be reached
    int task_args = 0;            // for stones: their minimum level
    // btnDesc: the button's text; connect: the page that it opens, by its number in gainWays(), 0: none
    int btnDesc = 0, connect = 0;
    Awards awards;  // their `validTime` starts when they are taken
    RECORD(id, type, order, desc, task_type, task_value, task_args, btnDesc, connect, awards)

    bool isGrowthLineTask() const { return task_type >= OPEN_SEVEN_DAY_RIDE && task_type <= OPEN_SEVEN_DAY_PET_RIDE; }
};

struct CarnivalDayRow {
    int id = 0;
    int line = 0, big_step = 1;  // a MountType, and which of its figures
    std::string picture;         // of the day's banner
    RECORD(id, line, big_step, picture)
};

namespace conf {
const Table<CarnivalRow>& open_seven_day();
const Table<CarnivalDayRow>& open_seven_day_show();
}
