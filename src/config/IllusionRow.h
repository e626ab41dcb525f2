#pragma once

#include "config/EquipRow.h"
#include "platform/base/Call.h"

#include <optional>

// Another look for a growth line.
struct IllusionRow {
    enum Condition : int { ACTIVE_CONDITION_TYPE_MATERIAL = 1, ACTIVE_CONDITION_TYPE_STEP };
    int id = 0;
    int type = 0;  // the line, a MountType
    Condition condition{};
    std::vector<EquipMaterial> material_list;
    int step_limit = 0;  // of the line
    std::string show;    // the table of its figure
    int figure = 0;
    int name_id = 0;         // of the picture of its name
    EquipAttribs attr_list;  // what it adds. Each star adds as much again.
    RECORD(id, type, condition, material_list, step_limit, show, figure, name_id, attr_list)
};

struct IllusionStarRow {
    int id = 0;
    int illusion_id = 0;
    int star = 0;  // the level that this leads to
    std::vector<EquipMaterial> material_list;
    RECORD(id, illusion_id, star, material_list)
};

namespace conf {
const Table<IllusionRow>& illusion_active_cfg();
const Table<IllusionStarRow>& illusion_star_cfg();

// How many of this item all illusions' further stars need; nullopt: no star takes it.
std::optional<std::int64_t> lackingForStars(int itemTId, const Call<int(int illusionId)>& starOf);
}
