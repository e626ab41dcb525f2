/*
 * Defines the recharge award tables and chooses the row for later recharges by server day and
 * level.
 */
#include "config/FirstChargeRow.h"

#include "config/OpenActivityRow.h"
#include "core/utils/TableLoader.h"

TABLE(first_pay_data, FirstPayRow)
TABLE(day_pay_data, DayPayRow)

const DayPayRow* conf::dayPayOf(int openDay, std::int64_t level) {
    if (openDay <= openingWeek) return day_pay_data().find(DayPayRow::ofOpeningWeek);
    return findIf(day_pay_data().rows(), [&](const DayPayRow& row) {
        // Without the id check, the opening week's row could match by level, too.
        return row.id != DayPayRow::ofOpeningWeek && row.lv_min <= level && level <= row.lv_max;
    });
}
