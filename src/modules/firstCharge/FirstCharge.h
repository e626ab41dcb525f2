#pragma once

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

enum FirstChargePhase { FIRST_CHARGE_PHASE_FIRST = 1, FIRST_CHARGE_PHASE_DAY };
enum FirstChargeIconPhase { FIRST_CHARGE_ICON_FIRST = 1, FIRST_CHARGE_ICON_DAY, FIRST_CHARGE_ICON_OVER };
enum FirstChargeState { FIRST_CHARGE_STATE_NO, FIRST_CHARGE_STATE_GET, FIRST_CHARGE_STATE_GOT };

struct FirstChargeInfo {
    FirstChargePhase phase = FIRST_CHARGE_PHASE_FIRST;
    FirstChargeState first_status = FIRST_CHARGE_STATE_NO, acc_status = FIRST_CHARGE_STATE_NO;
};

namespace FirstCharge {

inline FirstChargeInfo firstChargeInfo() { return {}; }  // nobody can have recharged yet

// Least answer: the gift isn't offered yet.
inline FirstChargeIconPhase firstChargeIconPhase() { return FIRST_CHARGE_ICON_FIRST; }
inline bool isOfferedAmongTasks() { return false; }  // its state for the list of quests is FIRST_CHARGE_TASK_STATE_1

// The investment's icon stays unlit while the first recharge has something to give that is out of reach.
inline bool checkInvestShow() {
    FirstChargeInfo info = firstChargeInfo();
    return info.phase != FIRST_CHARGE_PHASE_FIRST ||
           (info.first_status != FIRST_CHARGE_STATE_NO && info.acc_status != FIRST_CHARGE_STATE_NO);
}

inline void openFirstChargeUI() { say(LANG_FUNC_NOT_OPEN); }

}

// The showcase that stands beside the icon on the main screen.
class DisplayObject;
namespace Event {
struct RefreshFirstChargeUIShow {  // a show lies over the gift's screen, or no longer
    bool isShow;
};
struct RefreshFirstChargeShow {
    int iconsInSecondRow = -1;                           // -1: as before
    DisplayObject *parent = nullptr, *target = nullptr;  // where it is to stand instead, and what it points at
};
}
inline void refreshFirstChargeShow(const Event::RefreshFirstChargeShow& where = {}) { eventBus().dispatch(where); }
