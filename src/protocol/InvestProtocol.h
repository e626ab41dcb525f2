#pragma once
// The investment plan pays by the day, the rank fund by the player's level.

#include "core/net/Packet.h"

enum InvestState : int {
    INVEST_STATE_0,  // before the server's first packet
    INVEST_STATE_1,  // on sale
    INVEST_STATE_2,  // bought
};
enum class InvestAward : int { ordinary, vip };

struct SC_INVEST_DATA {
    InvestState state{};
    int awardBits = 0, vipAwardBits = 0;  // bit n-1: the award of day n was claimed
    int days = 0;                         // days since the purchase, which counts as day 1
    std::int64_t investOverTime = 0;      // when the sale ends
    RECORD(state, awardBits, vipAwardBits, days, investOverTime)
};
struct CS_INVEST {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct CS_INVEST_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int dayIndex = 0;
    InvestAward awardKind{};
    RECORD(dayIndex, awardKind)
};

struct InvestLevel {
    int level = 0;
    RECORD(level)
};
struct SC_INVEST2_DATA {
    InvestState state{};
    std::vector<InvestLevel> lvList, vipList;  // levels whose awards were claimed
    std::int64_t overTime = 0;
    RECORD(state, lvList, vipList, overTime)
};
struct CS_INVEST2 {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct CS_INVEST2_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int pid = 0;  // the award's row in invest_award_data
    InvestAward awardKind{};
    RECORD(pid, awardKind)
};
