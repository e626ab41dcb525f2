#pragma once

#include "core/utils/Conf.h"

// A city of the secret realm, and the route of cities that begins there.
struct AdventureCityRow {
    int id = 0;
    std::string cityname, citynamev;  // written horizontally, and vertically
    std::string title;
    int final_award = 0;     // of the table award: for completing the route
    std::vector<int> stage;  // the route's cities, in order
    RECORD(id, cityname, citynamev, title, final_award, stage)
};

namespace conf {
const Table<AdventureCityRow>& adventure_city_config();
}
