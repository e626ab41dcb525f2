#pragma once

#include "core/utils/Conf.h"
#include "protocol/Award.h"

// A kind of ore in the guild's mine.
struct MiningRow {
    int id = 0;
    std::string name;
    int color = 1;                   // 1 to 4; 4 is gold
    std::string icon;                // ui/guildMine/icon/<icon>.png
    Awards award_list, trans_award;  // for the player who digs it, and for the one who carries it
    int trans_time = 0;              // seconds of carrying
    std::int64_t dig_gold = 0;       // the price of digging it
    int share = 1;                   // its chance, relative to the other ores; only the stand-in reads it
    RECORD(id, name, color, icon, award_list, trans_award, trans_time, dig_gold, share)
};

namespace conf {
const Table<MiningRow>& mining_config();
}
