#pragma once
// VIP experience grows with recharges.

#include "core/net/Packet.h"

struct SC_VIP_INFO {
    std::int64_t vipExp = 0;
    int vipLevel = 0;
    std::int64_t onceStatus = 0;  // bit n-1: the one-time award of level n was claimed
    int weekAwardLv = 0;          // the highest level whose award was claimed this week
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
// Claiming a weekly award includes those of all lower levels.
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
