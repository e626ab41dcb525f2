/*
 * Provides the carnival's two tables, its tasks and its days' banners.
 */
#include "config/CarnivalRow.h"

#include "core/utils/TableLoader.h"

TABLE(open_seven_day, CarnivalRow)
TABLE(open_seven_day_show, CarnivalDayRow)
