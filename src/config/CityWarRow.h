#pragma once

#include "config/AwardRow.h"

struct TowerPrices {  // prices up to this world level
    int world_level = 0;
    std::int64_t rate1 = 0, rate2 = 0;  // healing a tower, in gold and in the battle's resources
    // upgrading towers from level 1 and 2, in the guild's reputation
    std::int64_t upgrade_rate1 = 0, upgrade_rate2 = 0;
    RECORD(world_level, rate1, rate2, upgrade_rate1, upgrade_rate2)
};
struct CityWarRow {
    int id = 0;
    int day_award = 0;                     // for members of the guild that holds the city
    std::vector<Awards> score_grade_list;  // by grade: the sum of all awards up to it
    int win_award = 0, lose_award = 0;
    std::int64_t exchange_gold = 0, exchange_res = 0;  // the price of a chariot, in gold and in the battle's resources
    std::vector<std::int64_t> upgrade_cost;            // a chariot's upgrade from each level, in the guild's reputation
    std::vector<TowerPrices> arrow_list;
    RECORD(id, day_award, score_grade_list, win_award, lose_award, exchange_gold, exchange_res, upgrade_cost,
           arrow_list)
};

struct TowerPoint {
    int x = 0, y = 0;
    RECORD(x, y)
};
struct CityWarMonRow {  // the city, with its towers
    int id = 0;
    int level = 0;                                       // the attacking guild's minimum level
    std::int64_t expend = 0;                             // reputation that the attacking guild pays
    int title1 = 0, title2 = 0, title3 = 0;              // the titles of the castellan, the general and the adviser
    std::vector<TowerPoint> xpos1, xpos2, xpos3, xpos4;  // the towers, from the outermost on
    std::vector<std::int64_t> score_list;
    std::vector<Awards> score_grade_list;  // the award for reaching each grade
    RECORD(id, level, expend, title1, title2, title3, xpos1, xpos2, xpos3, xpos4, score_list, score_grade_list)
};

namespace conf {
const Table<CityWarRow>& city_war_config();
const Table<CityWarMonRow>& city_war_mon_config();
}
