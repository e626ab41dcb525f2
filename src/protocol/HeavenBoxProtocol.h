#pragma once

#include "core/net/Packet.h"

struct CS_DROP_BOX_INFO {
    RECORD()
};
struct SC_DROP_BOX_INFO {
    int value = 0, limit = 0;  // opened boxes, and the maximum
    RECORD(value, limit)
};
struct SC_CHEST_REFRESH {
    std::int64_t refresh_time = 0;  // when new boxes fall
    RECORD(refresh_time)
};
enum ChestError : int { CHEST_ERROR_ENOUGH = 1 };  // the maximum is reached: auto-search can stop
struct SC_CHEST_ERROR {
    static constexpr PacketKind packetKind = REFUSES;
    ChestError code{};
    RECORD(code)
};
