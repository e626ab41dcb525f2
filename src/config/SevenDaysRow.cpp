#include "config/SevenDaysRow.h"

#include "core/utils/TableLoader.h"

TABLE(seven_days, SevenDaysRow)
TABLE(seven_days_hefu, SevenDaysRow)
