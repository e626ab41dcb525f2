#pragma once

#include "config/EquipRow.h"
#include "platform/base/Call.h"

#include <optional>

// Another appearance for a growth line.
struct IllusionRow {
    enum Condition : int { ACTIVE_CONDITION_TYPE_MATERIAL = 1, ACTIVE_CONDITION_TYPE_STEP };
    int id = 0;
    int type = 0;  // a MountType
    Condition condition{};
    std::vector<EquipMaterial> material_list;
    int step_limit = 0;  // the step that the growth line needs
    std::string show;    // the table of `figure`, such as "mount_model"
    int figure = 0;
    int name_id = 0;         // the picture with its name
    EquipAttribs attr_list;  // with all stars, twice as much
    RECORD(id, type, condition, material_list, step_limit, show, figure, name_id, attr_list)
};

struct IllusionStarRow {
    int id = 0;
    int illusion_id = 0;
    int star = 0;  // the stars after the upgrade
    std::vector<EquipMaterial> material_list;
    RECORD(id, illusion_id, star, material_list)
};

namespace conf {
const Table<IllusionRow>& illusion_active_cfg();
const Table<IllusionStarRow>& illusion_star_cfg();

// How many of this item are still needed to raise all illusions to their last star; nullopt: no star takes it.
std::optional<std::int64_t> neededForStars(int itemTId, const Call<int(int illusionId)>& starOf);
}
