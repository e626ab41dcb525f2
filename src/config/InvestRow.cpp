/*
 * Defines the accessors for investment prices and their daily or level awards.
 */
#include "config/InvestRow.h"

#include "core/utils/TableLoader.h"

TABLE(invest_data, InvestRow)
TABLE(invest_award_data, InvestAwardRow)
