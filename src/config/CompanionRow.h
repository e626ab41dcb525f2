#pragma once
// Tables of what goes with a player through the world, and of what he may be changed into.

#include "core/utils/Conf.h"

struct SwordSpiritRow {
    int id = 0;
    int res_id = 0;                // its effect
    int intercycle = 0;            // milliseconds between two plays of it
    int x_model = 0, y_model = 0;  // where it is, from its owner's feet
    RECORD(id, res_id, intercycle, x_model, y_model)
};

struct BeautyRow {  // who is escorted, by the escort's level
    int id = 0;
    std::string name, name_img;
    int model = 0;
    RECORD(id, name, name_img, model)
};

struct TransformationRow {
    int id = 0;
    std::vector<int> skill_list;  // in place of the player's own
    int model = 0;                // 0: he looks as before
    RECORD(id, skill_list, model)
};

namespace conf {
const Table<SwordSpiritRow>& jianchi_model();
const Table<BeautyRow>& convoy_rand_award();
const Table<TransformationRow>& figure_cfg();
}
