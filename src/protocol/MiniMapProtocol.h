#pragma once
// What the small maps mark beyond what the player sees.

#include "core/net/Packet.h"

struct TeammatePos {
    int x = 0, y = 0;
    RECORD(x, y)
};
struct SC_UPDATE_TEAMMATE_POS {
    std::vector<TeammatePos> posList;  // of the others of his team on his map
    RECORD(posList)
};
