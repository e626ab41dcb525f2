/*
 * Provides the tables of bargains and of the activities that repeat every seven days.
 */
#include "config/OperateActivityRow.h"

#include "core/utils/TableLoader.h"

TABLE(rush_goods_data, RushGoodsRow)
TABLE(operate_activity, OperateActivityRow)
TABLE(operate_tier, OperateTierRow)
TABLE(operate_double, OperateDoubleRow)
TABLE(operate_sign_in, OperateSignInRow)
TABLE(operate_exchange, OperateExchangeRow)
