#pragma once

#include "protocol/Ids.h"

#include <string>

// A call for help from a player who escorts a lady.
struct ConvoyCall {
    PlayerId id{};
    std::string name;
    std::int64_t exp = 0, gold = 0;  // the helper's award
    int convoyTimes = 0;             // which of the caller's journeys it is
};
