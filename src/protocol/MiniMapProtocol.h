#pragma once

#include "core/net/Packet.h"

struct TeammatePos {
    int x = 0, y = 0;
    RECORD(x, y)
};
struct SC_UPDATE_TEAMMATE_POS {
    std::vector<TeammatePos> posList;  // only teammates on the player's map
    RECORD(posList)
};
