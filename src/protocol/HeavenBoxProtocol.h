#pragma once
// The boxes that fall upon the capital.

#include "core/net/Packet.h"

struct CS_DROP_BOX_INFO {
    RECORD()
};
struct SC_DROP_BOX_INFO {
    int value = 0, limit = 0;  // how many the player has opened; how many he may
    RECORD(value, limit)
};
struct SC_CHEST_REFRESH {
    std::int64_t refresh_time = 0;  // when new ones fall
    RECORD(refresh_time)
};
enum ChestError : int { CHEST_ERROR_ENOUGH = 1 };  // he gets no more, and needn't go on looking for them
struct SC_CHEST_ERROR {
    static constexpr PacketKind packetKind = REFUSES;
    int code = 0;
    RECORD(code)
};
