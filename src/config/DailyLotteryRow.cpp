/*
 * Defines the accessor to the daily lottery's prizes and their weights.
 */
#include "config/DailyLotteryRow.h"

#include "core/utils/TableLoader.h"

TABLE(daily_lottery, DailyLotteryRow)
