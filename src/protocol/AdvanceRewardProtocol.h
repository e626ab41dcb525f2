#pragma once

#include "core/net/Packet.h"
#include "protocol/Award.h"

struct AdvanceAward {
    int id = 0;     // unique within its growth line
    int state = 0;  // 1: claimed
    int step = 0;   // the step that earns it
    int count = 0;  // the player's current step
    Awards awards;  // some are valid for a limited time
    RECORD(id, state, step, count, awards)
};
struct AdvanceLine {
    int id = 0;  // the growth line's number, from 1 to 10: AdvanceReward::growthLineOf
    std::vector<AdvanceAward> awards;
    RECORD(id, awards)
};
struct SC_LOOP_ACTIVITY_JINJIE {
    std::vector<AdvanceLine> list;
    RECORD(list)
};
struct CS_LOOP_ACTIVITY_JINJIE {
    static constexpr PacketKind packetKind = ONCE;
    int kind = 0, awardId = 0;
    RECORD(kind, awardId)
};
struct SC_LOOP_ACTIVITY_JINJIE_SUCC {
    int kind = 0, awardId = 0;
    RECORD(kind, awardId)
};
