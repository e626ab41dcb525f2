#pragma once

#include "core/utils/Conf.h"

struct SwordSpiritRow {
    int id = 0;
    int res_id = 0;                // its effect
    int intercycle = 0;            // milliseconds between two runs of the effect
    int x_model = 0, y_model = 0;  // offset from its owner's feet
    RECORD(id, res_id, intercycle, x_model, y_model)
};

struct BeautyRow {  // the escorted lady, by her colour
    int id = 0;
    std::string name, name_img;
    int model = 0;
    int num = 0;          // price of the next higher colour, in name cards
    std::int64_t yb = 0;  // award in bound gold
    RECORD(id, name, name_img, model, num, yb)
};

struct TransformationRow {
    int id = 0;
    std::vector<int> skill_list;  // they replace the player's own skills
    int model = 0;                // 0: the player's appearance doesn't change

    // Only for the siege's chariots: the range of world levels, and the chariot's level.
    int min_world_level = 0, max_world_level = 0, level = 0;  // level 0: no chariot
    std::string name, skilldes;
    std::int64_t hp_max = 0, attack = 0;
    RECORD(id, skill_list, model, min_world_level, max_world_level, level, name, skilldes, hp_max, attack)
};

namespace conf {
const Table<SwordSpiritRow>& jianchi_model();
const Table<BeautyRow>& convoy_rand_award();
const Table<TransformationRow>& figure_cfg();
}
