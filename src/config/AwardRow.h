#pragma once

#include "core/utils/Conf.h"
#include "protocol/Award.h"

struct AwardItem : Award {
    int chance = 100;  // percent, the sixth value in a cell; only the stand-in reads it
    RECORD(itemTId, cnt, step, strength, validTime, chance)
};

// The awards of a quest, a dungeon, a gift or a monster. Each feature adds its rows in an award.tsv of its own.
struct AwardRow {
    int id = 0;
    std::vector<AwardItem> index;
    RECORD(id, index)
};

namespace conf {
const Table<AwardRow>& award();
Awards awardsOf(int awardId);  // empty without such a row
}
