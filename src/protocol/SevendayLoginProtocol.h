/*
 * The client is told the state of all login days, and claims one day's award by that day's number.
 */
#pragma once

#include "core/net/Packet.h"

constexpr int TOTAL_DAYS = 7;

enum class LoginDayState : int { toCome, ready, taken };
struct LoginDay {
    int day = 0;
    LoginDayState state{};
    RECORD(day, state)
};
struct SC_7DAYS_INFO {  // all days; sent without a request
    std::vector<LoginDay> list;
    RECORD(list)
};
struct CS_7DAYS_GETAWARD {
    static constexpr PacketKind packetKind = ONCE;
    int day = 0;
    RECORD(day)
};
