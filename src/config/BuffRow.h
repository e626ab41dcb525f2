#pragma once

#include "core/utils/Conf.h"

struct BuffRow {
    int id = 0;
    std::string name;
    int is_fly = 0;                  // BUFF_IS_FLY: its icon flies to the others when it comes
    std::vector<int> valuetypelist;  // the attribute keys of its values
    RECORD(id, name, is_fly, valuetypelist)
};

namespace conf {
const Table<BuffRow>& buff_data();
}
