#pragma once

#include "core/utils/Conf.h"

struct SystemParamRow {
    int id = 0;
    std::int64_t parameter = 0;
    RECORD(id, parameter)
};

namespace conf {
const Table<SystemParamRow>& system_param();
int systemParam(int id);  // 0, and one warning, if there is none
}
