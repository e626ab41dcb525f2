#pragma once
// The gift for the first recharge, and the daily ones after it. The server tells which phase it is and what was taken:
//     if (FirstCharge::isFirstChargeAllGot()) return;

#include "core/managers/UIManager.h"
#include "modules/master/KeptOnReconnect.h"
#include "protocol/FirstChargeProtocol.h"

#include <optional>

// What the icon on the main screen offers. OVER: nothing, or nothing is known yet.
enum FirstChargeIconPhase { FIRST_CHARGE_ICON_FIRST = 1, FIRST_CHARGE_ICON_DAY, FIRST_CHARGE_ICON_OVER };

namespace Event {
struct FirstChargeRefresh {};         // the server has told the state anew
struct FIRST_CHARGE_REFRESH_GOLD {};  // so has changed what was recharged, today or ever
}

struct FirstChargeInfo : KeptOnReconnect<FirstChargeInfo> {
    std::optional<SC_CHARGE_AWARD_INFO> state;  // none before the server has told it

    bool isIn(FirstChargePhase phase) const { return state && state->phase == phase; }
};

namespace FirstCharge {

FirstChargeIconPhase firstChargeIconPhase();
bool isRedDot();             // an award can be taken
bool isFirstChargeAllGot();  // nothing is left of the first recharge's gift
bool isOfferedAmongTasks();  // its state for the list of quests is FIRST_CHARGE_TASK_STATE_1
bool isOfferedDaily();       // the first award of the day wasn't taken yet
bool checkInvestShow();  // the investment's icon may shine: the first recharge has nothing left that is out of reach

void openFirstChargeUI(std::optional<FirstChargePage> page = {});  // or says why not
void removeIconEffect();                                           // he has looked

}

SCREEN(GuideFirstRechargeUI);                           // a bubble below its icon
SCREEN(NewFirstChargeUI);                               // the gift for the first recharge
SCREEN(FirstChargeUI, std::optional<FirstChargePage>);  // the daily ones; without a page the one that matters
