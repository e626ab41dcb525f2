#pragma once
// A pack for gold, with a title as its main item. A player can buy it once, within a week.

#include "core/net/Packet.h"
#include "protocol/Answers.h"

struct SC_HUNDRED_FEEDBACK_OPEN {  // the pack is offered from now on
    RECORD()
};
struct SC_HUNDRED_FEEDBACK_INFO {
    std::int64_t startTime = 0;
    int buyStatic = 0;  // 2: bought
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
