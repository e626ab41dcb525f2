#pragma once
// The player's VIP standing. Experience grows with what is recharged.

#include "core/net/Packet.h"

struct SC_VIP_INFO {
    std::int64_t vipExp = 0;
    int vipLevel = 0;
    std::int64_t onceStatus = 0;  // bit n-1: the award that level n gives once was taken
    int weekAwardLv = 0;          // so far this week's awards were taken
    RECORD(vipExp, vipLevel, onceStatus, weekAwardLv)
};
struct SC_VIP_LEVEL {
    std::int64_t vipExp = 0;
    int vipLevel = 0;
    RECORD(vipExp, vipLevel)
};
struct SC_VIP_ONCE_AWARD {
    std::int64_t onceStatus = 0;
    RECORD(onceStatus)
};
struct SC_VIP_WEEK_AWARD {
    int weekAwardLv = 0;
    RECORD(weekAwardLv)
};
// Each level gives something once, and something each week. The week's takes that of all lower levels as well.
struct CS_VIP_ONCE_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int level = 0;
    RECORD(level)
};
struct CS_VIP_WEEK_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int level = 0;
    RECORD(level)
};
