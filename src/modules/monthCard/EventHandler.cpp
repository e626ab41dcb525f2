/*
 * Keeps the month card's state from the server's message and registers its page in the welfare
 * hall. The state is stored before MonthCardRefresh goes out, so listeners and hasAward read the
 * new values.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "modules/funcOpen/FuncOpenInfo.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "modules/monthCard/MonthCard.h"
#include "modules/monthCard/ui/MonthCardUI.h"
#include "modules/welfareHall/WelfareHall.h"

static constexpr int textTab = 13123;

void MonthCardInfo::updateMonthCardInfo(const SC_MONTH_CARD_INFO& info) {
    state = info.reward_status;
    days = info.remain_day;
    nowDay = info.now_day;
    // The days left can overrule the state that was sent. With 1 day left and the reward taken,
    // the card is over; with 0 days it is for sale again, whatever the state was.
    if (days == 1 && state == MONTH_STATE_GOT) state = MONTH_STATE_OVER;
    else if (days == 0) state = MONTH_STATE_BUY;
}

static void onSCMonthCardInfo(const SC_MONTH_CARD_INFO& info) {
    kept<MonthCardInfo>().updateMonthCardInfo(info);
    eventBus().dispatch(Event::MonthCardRefresh{});
}

static bool isOpen() {
    return kept<FuncOpenInfo>().isServerFuncOpen(MONTH_CARD) && !master().isClosedEntry(ENTRY_WELFARE_MONTH_CARD);
}

static const Feature monthCard("monthCard", [](Client& client) {
    client.on(onSCMonthCardInfo);
    welfarePages().add<Event::MonthCardRefresh>(
        {.key = "monthCard",
         .order = 2,
         .name = textTab,
         .page = pageKind<MonthCardUI>("welfareHall/MonthCardUISkin"),
         .isOpen = isOpen,
         .hasAward = [] { return kept<MonthCardInfo>().state == MONTH_STATE_GET; }});
});
