#pragma once
// The gift for the first recharge, and the daily gifts after it.

#include "core/managers/UIManager.h"
#include "modules/master/KeptOnReconnect.h"
#include "protocol/FirstChargeProtocol.h"

#include <optional>

// The offer behind the icon on the main screen. OVER: none, or the server hasn't sent the state.
enum FirstChargeIconPhase { FIRST_CHARGE_ICON_FIRST = 1, FIRST_CHARGE_ICON_DAY, FIRST_CHARGE_ICON_OVER };

namespace Event {
struct FirstChargeRefresh {};
struct FIRST_CHARGE_REFRESH_GOLD {};  // the sum recharged today or in total has changed
}

struct FirstChargeInfo : KeptOnReconnect<FirstChargeInfo> {
    std::optional<SC_CHARGE_AWARD_INFO> state;

    bool isIn(FirstChargePhase phase) const { return state && state->phase == phase; }
};

namespace FirstCharge {

FirstChargeIconPhase firstChargeIconPhase();
bool isRedDot();             // an award can be taken
bool isFirstChargeAllGot();  // also true if the state hasn't been received
bool isOfferedAmongTasks();  // as a row of the quest list
bool isOfferedDaily();       // the first gift of the day isn't taken yet
// whether the investment's icon may shine: not before the first recharge
bool checkInvestShow();

void openFirstChargeUI(std::optional<FirstChargePage> page = {});  // tells the player why if it can't open
void removeIconEffect();                                           // the player has seen the offer

}

SCREEN(GuideFirstRechargeUI);
SCREEN(NewFirstChargeUI);                               // the gift for the first recharge
SCREEN(FirstChargeUI, std::optional<FirstChargePage>);  // the daily gifts; without a page, the most useful one opens
