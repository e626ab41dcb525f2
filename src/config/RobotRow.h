#pragma once

#include "core/utils/Conf.h"

// Who stands in for a missing opponent in the arenas between servers.
struct RobotRow {
    int id = 0;
    int clothes = 0;  // of the table dress
    RECORD(id, clothes)
};

namespace conf {
const Table<RobotRow>& robot_kf1v1_basics();
}
