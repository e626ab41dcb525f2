/*
 * Defines the accessors of the pool's tables: levels, events, boxes, extra items and prizes.
 */
#include "config/SwordPoolRow.h"

#include "core/utils/TableLoader.h"

TABLE(romo_data, PoolLevelRow)
TABLE(romo_retrieve, PoolEventRow)
TABLE(romo_award_cfg, PoolBoxRow)
TABLE(romo_extra_cfg, PoolExtraRow)
TABLE(jianchi_equipment, PoolPrizeRow)
