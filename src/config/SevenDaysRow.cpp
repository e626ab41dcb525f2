/*
 * Defines two tables of one row type and looks up a login day in the one that suits the server.
 */
#include "config/SevenDaysRow.h"

#include "config/MergedTable.h"
#include "core/utils/TableLoader.h"

TABLE(seven_days, SevenDaysRow)
TABLE(seven_days_hefu, SevenDaysRow)

const SevenDaysRow* sevenDaysRow(bool merged, int day) {
    return tableOf(merged, conf::seven_days(), conf::seven_days_hefu()).find(day);
}
