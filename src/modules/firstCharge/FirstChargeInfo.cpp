/*
 * Turns the last state that the server sent into answers about the offer, and opens the window
 * that fits. Each answer is worked out anew from the kept message, so nothing has to be updated
 * when a new one arrives. Without a message the offer counts as over, and the statuses are read
 * only after a check that the state is there.
 */
#include "core/ui/Helpers.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/FuncOpenInfo.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"

static constexpr int textOver = 71409;

static const std::optional<SC_CHARGE_AWARD_INFO>& state() { return kept<FirstChargeInfo>().state; }

FirstChargeIconPhase FirstCharge::firstChargeIconPhase() {
    if (!state()) return FIRST_CHARGE_ICON_OVER;
    if (state()->first_status == FIRST_CHARGE_STATE_GOT && state()->acc_status == FIRST_CHARGE_STATE_GOT) {
        return FIRST_CHARGE_ICON_OVER;
    }
    return state()->phase == FIRST_CHARGE_PHASE_DAY ? FIRST_CHARGE_ICON_DAY : FIRST_CHARGE_ICON_FIRST;
}

bool FirstCharge::isRedDot() {
    return state() &&
           (state()->first_status == FIRST_CHARGE_STATE_GET || state()->acc_status == FIRST_CHARGE_STATE_GET);
}

bool FirstCharge::isFirstChargeAllGot() {
    // The daily phase counts as all got too, even while a daily gift is waiting: with first_status
    // GET there, both this and isRedDot() are true.
    return !kept<FirstChargeInfo>().isIn(FIRST_CHARGE_PHASE_FIRST) || firstChargeIconPhase() == FIRST_CHARGE_ICON_OVER;
}

bool FirstCharge::isOfferedAmongTasks() {
    return kept<FirstChargeInfo>().isIn(FIRST_CHARGE_PHASE_FIRST) && state()->first_status != FIRST_CHARGE_STATE_GOT;
}

bool FirstCharge::isOfferedDaily() {
    return kept<FirstChargeInfo>().isIn(FIRST_CHARGE_PHASE_DAY) && state()->first_status != FIRST_CHARGE_STATE_GOT;
}

bool FirstCharge::checkInvestShow() {
    return !kept<FirstChargeInfo>().isIn(FIRST_CHARGE_PHASE_FIRST) ||
           (state()->first_status != FIRST_CHARGE_STATE_NO && state()->acc_status != FIRST_CHARGE_STATE_NO);
}

// The function closes when all gifts are taken. If it was open to the player before, he is told that the offer is over.
void FirstCharge::openFirstChargeUI(std::optional<FirstChargePage> page) {
    // A function that has ended and one that hasn't begun both fail this check; the server's own
    // flag tells them apart.
    if (!FuncOpen::checkSysFuncOpen(FIRSTCHARGEGIFT)) {
        if (kept<FuncOpenInfo>().isServerFuncOpen(FIRSTCHARGEGIFT)) return refuse(textOver);
        return refuse(FuncOpen::getOpenCondition(FIRSTCHARGEGIFT));
    }
    if (master().isClosedEntry(ENTRY_FIRST_CHARGE)) return refuse(LANG_FUNC_NOT_OPEN);
    switch (firstChargeIconPhase()) {
    case FIRST_CHARGE_ICON_FIRST: uiManager().openUI(Screen::NewFirstChargeUI); break;
    case FIRST_CHARGE_ICON_DAY: uiManager().openUI(Screen::FirstChargeUI, page); break;
    case FIRST_CHARGE_ICON_OVER: refuse(textOver); break;
    }
}
