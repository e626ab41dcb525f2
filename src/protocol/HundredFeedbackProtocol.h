#pragma once
// A pack for gold, with a title as its main item. A player can buy it once, within a week.

#include "core/net/Packet.h"
#include "protocol/Answers.h"

namespace HundredFeedback {
constexpr std::int64_t secondsOpen = 7 * 24 * 3600;
constexpr int paramPrice = 199, paramPack = 200;  // rows of system_param
}

struct SC_HUNDRED_FEEDBACK_OPEN {  // the pack is offered from now on
    RECORD()
};
struct SC_HUNDRED_FEEDBACK_INFO {
    static constexpr int bought = 2;
    std::int64_t startTime = 0;
    int buyStatic = 0;
    int isOver = 0;
    RECORD(startTime, buyStatic, isOver)
};
struct CS_GET_HUNDRED_FEEDBACK_AWARD {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_GET_HUNDRED_FEEDBACK_AWARD {
    Granted result{};
    RECORD(result)
};
