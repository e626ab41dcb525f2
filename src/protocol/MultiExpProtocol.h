#pragma once
// The hours in which monsters give multiple experience.

#include "core/net/Packet.h"

struct SC_EXP_INFO {
    std::int64_t expValue = 0;  // experience gained in these hours
    RECORD(expValue)
};
