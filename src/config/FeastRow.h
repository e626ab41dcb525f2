#pragma once

#include "config/AwardRow.h"

struct FeastRow {
    int id = 0;
    std::string banquet_type;        // its name
    int subject = 0;                 // sent with the booking, and unused
    std::vector<std::int64_t> cost;  // the currency (1 gold, 2 bound gold), the price
    Awards host_awards;
    int table_number = 0, number = 0;  // tables, and guests in all
    int scene = 0;
    std::vector<float> pos;  // x and y on the map `scene`: pixels from its lower left
    RECORD(id, banquet_type, subject, cost, host_awards, table_number, number, scene, pos)

    bool costsGold() const { return cost.at(0) == 1; }
    std::int64_t price() const { return cost.at(1); }
};

namespace conf {
const Table<FeastRow>& feast_config();
}
