#pragma once

#include "core/utils/Conf.h"

// A city of the secret realm, and the line that begins with it.
struct AdventureCityRow {
    int id = 0;
    std::string cityname, citynamev;  // as a line, and from top to bottom
    std::string title;                // of the line
    int final_award = 0;              // of the table award: what the line brings in the end
    std::vector<int> stage;           // its cities, in order
    RECORD(id, cityname, citynamev, title, final_award, stage)
};

namespace conf {
const Table<AdventureCityRow>& adventure_city_config();
}
