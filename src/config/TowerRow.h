#pragma once

#include "config/AwardRow.h"

// The tower battle between players (modules/swordCompare).
struct TowerLayerRow {
    int id = 0;          // from 1 up
    Awards award_items;  // for reaching this layer for the first time
    int jiangceng = 0;   // a killed player falls to this layer
    int kills = 0;       // kills needed to reach the next layer; only the stand-in reads it
    RECORD(id, award_items, jiangceng, kills)
};

struct TowerGradeRow {
    int id = 0;
    int score = 0;
    Awards award_items;
    RECORD(id, score, award_items)
};

namespace conf {
const Table<TowerLayerRow>& jzhs_ceng_award();
const Table<TowerGradeRow>& jzhs_jifen_award();
}
