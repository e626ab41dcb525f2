#pragma once
// The gift for the first recharge, and the daily ones after it. The server sends the phase and what was taken:
//     if (FirstCharge::isFirstChargeAllGot()) return;

#include "core/managers/UIManager.h"
#include "modules/master/KeptOnReconnect.h"
#include "protocol/FirstChargeProtocol.h"

#include <optional>

// What the icon on the main screen offers. OVER: nothing, or nothing is known yet.
enum FirstChargeIconPhase { FIRST_CHARGE_ICON_FIRST = 1, FIRST_CHARGE_ICON_DAY, FIRST_CHARGE_ICON_OVER };

namespace Event {
struct FirstChargeRefresh {};         // the server has sent the state
struct FIRST_CHARGE_REFRESH_GOLD {};  // the recharged sum has changed, today's or the total
}

struct FirstChargeInfo : KeptOnReconnect<FirstChargeInfo> {
    std::optional<SC_CHARGE_AWARD_INFO> state;  // none until the server has sent it

    bool isIn(FirstChargePhase phase) const { return state && state->phase == phase; }
};

namespace FirstCharge {

FirstChargeIconPhase firstChargeIconPhase();
bool isRedDot();             // an award can be taken
bool isFirstChargeAllGot();  // nothing is left of the first recharge's gift
bool isOfferedAmongTasks();  // its state for the list of quests is FIRST_CHARGE_TASK_STATE_1
bool isOfferedDaily();       // the first award of the day wasn't taken yet
bool checkInvestShow();      // the investment's icon may shine: no award of the first recharge is still out of reach

void openFirstChargeUI(std::optional<FirstChargePage> page = {});  // says why if it can't
void removeIconEffect();                                           // the player has looked

}

SCREEN(GuideFirstRechargeUI);                           // a bubble below its icon
SCREEN(NewFirstChargeUI);                               // the gift for the first recharge
SCREEN(FirstChargeUI, std::optional<FirstChargePage>);  // the daily ones; without a page, the most useful one
