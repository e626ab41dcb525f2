#pragma once

enum FirstChargePhase { FIRST_CHARGE_PHASE_FIRST = 1, FIRST_CHARGE_PHASE_DAY };
enum FirstChargeState { FIRST_CHARGE_STATE_NO, FIRST_CHARGE_STATE_GET, FIRST_CHARGE_STATE_GOT };

struct FirstChargeInfo {
    FirstChargePhase phase = FIRST_CHARGE_PHASE_FIRST;
    FirstChargeState first_status = FIRST_CHARGE_STATE_NO;
};

namespace FirstCharge {

inline FirstChargeInfo firstChargeInfo() { return {}; } // nobody can have recharged yet

}
