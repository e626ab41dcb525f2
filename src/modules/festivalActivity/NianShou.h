#pragma once

#include "core/Kept.h"
#include "protocol/NianshouProtocol.h"

namespace Event {
struct NianshouMapListRefresh {
    const std::vector<BeastMap>& mapList;
};
}

// The new-year beast's data from the server. It stays until the activity ends, even without a connection.
struct NianShouInfo {
    SC_NIANSHOU_DATA data;
    bool wasFighting = false;  // the beast could be fought at the last check
};

constexpr const char* beastPage = "NIANSHOU";
