/*
 * Ties the tables for sign-in, online time, stamina, retrieval, exchange and gift codes to their
 * row types.
 */
#include "config/WelfareRow.h"

#include "core/utils/TableLoader.h"

TABLE(gift_code, GiftCodeRow)
TABLE(month_award_config, MonthAwardRow)
TABLE(online_award, OnlineAwardRow)
TABLE(send_physical_config, PhysicalRow)
TABLE(retrieve_cost_config, RetrieveRow)
TABLE(item_exchange_cfg, ItemExchangeRow)
