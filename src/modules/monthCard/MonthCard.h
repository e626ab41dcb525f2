#pragma once
// The player's month card: kept<MonthCardInfo>()

#include "protocol/MonthCardProtocol.h"

namespace Event {
struct MonthCardRefresh {};
}

struct MonthCardInfo {
    MonthCardState state = MONTH_STATE_BUY;
    int days = 25, nowDay = 0;  // days left, and the card's current day

    void updateMonthCardInfo(const SC_MONTH_CARD_INFO& info);
};
