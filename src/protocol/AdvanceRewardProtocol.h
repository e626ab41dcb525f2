#pragma once
// Awards for the steps that the ten growth lines reach.

#include "core/net/Packet.h"

struct AdvanceItem {
    int id = 0;
    std::int64_t num = 1;
    int step = 0, strengh = 0;
    std::int64_t time = 0;  // above 0: it is good for a time only
    RECORD(id, num, step, strengh, time)
};
struct AdvanceAward {
    int id = 0;     // unique within its line
    int state = 0;  // 1: taken
    int step = 0;   // needed
    int count = 0;  // reached
    std::vector<AdvanceItem> awards;
    RECORD(id, state, step, count, awards)
};
struct AdvanceLine {
    int id = 0;  // its kind, from 1 to 10: AdvanceReward::typeOf
    std::vector<AdvanceAward> awards;
    RECORD(id, awards)
};
struct SC_LOOP_ACTIVITY_JINJIE {
    std::vector<AdvanceLine> list;
    RECORD(list)
};
struct CS_LOOP_ACTIVITY_JINJIE {
    int kind = 0, awardId = 0;
    RECORD(kind, awardId)
};
struct SC_LOOP_ACTIVITY_JINJIE_SUCC {
    int kind = 0, awardId = 0;
    RECORD(kind, awardId)
};
