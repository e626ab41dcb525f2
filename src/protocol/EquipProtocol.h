#pragma once
// Forging what the player wears.

#include "core/net/Packet.h"

// Answered with SC_ITEM_ERROR, also when it went well.
struct CS_PLAYER_EQUIP_STRENGTH {
    int pos = 0;
    RECORD(pos)
};
