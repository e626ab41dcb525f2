#pragma once

#include "core/utils/Conf.h"

enum class BossType : int { WORLD = 1, ELITE, CROSS };

// A boss that many fight together, on a map of its own.
struct BossRow {
    int id = 0;  // the boss's row in the table monster
    BossType type{};
    int lev = 1;  // the player's minimum level
    int map_id = 0;
    // an id in the table award: for each player who has hit the boss; for an elite boss, the content of its box
    int award = 0;

    // Only the stand-in reads the rest.
    int dice_award = 0;  // for the highest dice roll
    int pool = 0;        // bound gold in its red packet
    int respawn = 0;     // seconds until an elite boss respawns
    RECORD(id, type, lev, map_id, award, dice_award, pool, respawn)
};

constexpr int paramEliteBoxesPerDay = 245;  // a row of the table system_param

namespace conf {
const Table<BossRow>& worldboss();  // the elite bosses too
const Table<BossRow>& kuafu_boss_config();
const BossRow* bossOfMap(int mapId);  // searches both tables; nullptr: no boss lives there
}
