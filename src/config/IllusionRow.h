#pragma once

#include "config/EquipRow.h"

// Another look for a growth line.
struct IllusionRow {
    int id = 0;
    int type = 0;      // the line, a MountType
    std::string show;  // the table of figures that has its own
    int figure = 0;
    EquipAttribs attr_list;
    RECORD(id, type, show, figure, attr_list)
};

namespace conf {
const Table<IllusionRow>& illusion_active_cfg();
}
