#pragma once

#include "core/net/Packet.h"

constexpr int monthCardAward = 2710601;  // an id in the table award
constexpr int daysToBuyAgain = 3;        // with this many left or fewer, a new card can be bought after the day's award

enum MonthCardState : int {
    MONTH_STATE_GET,   // today's award can be claimed
    MONTH_STATE_GOT,   // today's award was claimed
    MONTH_STATE_BUY,   // no card
    MONTH_STATE_OVER,  // the last day's award was claimed; the server never sends this state
};

struct SC_MONTH_CARD_INFO {
    MonthCardState reward_status{};
    int remain_day = 0;  // days left, including today
    int now_day = 0;     // day of the card, from 1
    RECORD(reward_status, remain_day, now_day)
};
struct CS_GET_MONTH_CARD_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
