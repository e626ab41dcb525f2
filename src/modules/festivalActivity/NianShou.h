#pragma once

#include "core/Kept.h"
#include "protocol/NianshouProtocol.h"

namespace Event {
struct NianshouMapListRefresh {
    const std::vector<BeastMap>& mapList;
};
}

// What the server has told of the new-year beast. It holds until the activity ends, also without a connection.
struct NianShouInfo {
    SC_NIANSHOU_DATA data;
    bool wasFighting = false;  // when last looked
};

constexpr const char* beastPage = "NIANSHOU";
constexpr int defaultBeast = 22401;
