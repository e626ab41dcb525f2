#pragma once
// The things that monsters drop in a day.

#include "core/net/Packet.h"

struct DropCount {
    int itemId = 0;        // template id
    std::int64_t num = 0;  // total drops, not only new ones
    RECORD(itemId, num)
};
struct SC_HOOK_STAT {
    std::vector<DropCount> list;
    RECORD(list)
};
struct SC_UPDATE_HOOK_STAT {
    std::vector<DropCount> list;  // holds at most one entry
    RECORD(list)
};
