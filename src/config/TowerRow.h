#pragma once

#include "config/AwardRow.h"

// A layer of the tower, from 1 up.
struct TowerLayerRow {
    int id = 0;
    Awards award_items;  // for the first arrival there
    int jiangceng = 0;   // the layer to which a killed player falls
    int kills = 0;       // kills needed for the next layer; only the stand-in reads it
    RECORD(id, award_items, jiangceng, kills)
};

// A score in the tower, and its award.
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
