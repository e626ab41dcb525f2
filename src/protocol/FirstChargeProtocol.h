#pragma once
// The gift for the first recharge, and then two daily gifts for recharges.

#include "core/net/Packet.h"

enum FirstChargePhase : int { FIRST_CHARGE_PHASE_FIRST = 1, FIRST_CHARGE_PHASE_DAY };
enum FirstChargeState : int { FIRST_CHARGE_STATE_NO, FIRST_CHARGE_STATE_GET, FIRST_CHARGE_STATE_GOT };
// A day's first and second gift. ..._REPEATED also claims the gift for the player's very first recharge.
enum FirstChargePage : int { FIRST_CHARGE_SELECT_PAGE_FIRST = 1, FIRST_CHARGE_SELECT_PAGE_REPEATED };

struct SC_CHARGE_AWARD_INFO {
    FirstChargePhase phase{};
    // Of a day's two gifts. The first phase has one gift: both tell its state.
    FirstChargeState first_status{}, acc_status{};
    int day = 0;         // day in the week of daily awards, from 1; 0 counts as 1
    int charge_num = 0;  // gold recharged today
    RECORD(phase, first_status, acc_status, day, charge_num)
};
struct CS_GET_CHARGE_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    FirstChargePage award{};
    RECORD(award)
};
