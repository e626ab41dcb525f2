/*
 * Entry points through which other modules open the lottery's window, ask for its data or learn
 * whether draws are left. All but the last function look up the current lottery in the kept
 * DailyLotteryInfo, where id 0 means that there is none.
 */
#include "modules/dailyLottery/DailyLottery.h"

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/dailyLottery/DailyLotteryInfo.h"
#include "modules/dailyLottery/ui/DailyLotteryUI.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"

void DailyLottery::openDailyLotteryUI() {
    const DailyLotteryInfo& info = kept<DailyLotteryInfo>();
    if (master().isClosedEntry(ENTRY_DAILY_LOTTERY)) return refuse(texts::functionNotOpenYet);
    // A lottery that is only announced has an id too, but its status is not open yet, so it is
    // refused here.
    if (info.getDailyLotteryStatus(info.getDailyLotteryOpenId()) != ACTIVITY_STATUS_OPEN)
        return refuse(texts::activityNotOpen);
    if (!uiManager().isUIOpened(Screen::DailyLotteryUI)) uiManager().openUI(Screen::DailyLotteryUI);
}

void DailyLottery::requestLotteryData() {
    int id = kept<DailyLotteryInfo>().getDailyLotteryOpenId();
    if (id != 0) network().sendMsg(CS_DAILY_LOTTERY_PANEL{id});
}

bool DailyLottery::checkCanLottery() { return kept<DailyLotteryInfo>().getDailyLotteryOpenId() != 0; }

bool DailyLottery::getMainUIRedFlag() {
    const DailyLotteryInfo& info = kept<DailyLotteryInfo>();
    return info.getDailyLotteryTimes(info.getDailyLotteryOpenId()) > 0;
}

void DailyLottery::againDailyLottery() {
    if (auto* screen = uiManager().opened<DailyLotteryUI>()) screen->onTenTimes();
}
