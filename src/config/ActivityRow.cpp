/*
 * Defines the activity tables and decides on which weekdays an activity takes place.
 */
#include "config/ActivityRow.h"

#include "core/utils/TableLoader.h"

TABLE(activity_all, ActivityRow)
TABLE(time_table, TimeTableRow)

bool ActivityRow::takesPlaceOn(int weekday) const {
    // An empty list means every day, like a leading 0; {1, 3} means Monday and Wednesday.
    return activity_type.empty() || activity_type.front() == 0 || contains(activity_type, weekday);
}
