/*
 * Provides the table of the market's categories and their filters.
 */
#include "config/MarketRow.h"

#include "core/utils/TableLoader.h"

TABLE(market, MarketRow)
