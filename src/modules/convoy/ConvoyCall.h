#pragma once

#include "protocol/Ids.h"

#include <string>

// Somebody who escorts a lady has called for help.
struct ConvoyCall {
    PlayerId id{};
    std::string name;
    std::int64_t exp = 0, gold = 0;
    int convoyTimes = 0;
};
