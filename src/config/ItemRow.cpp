#include "config/ItemRow.h"

#include "core/utils/TableLoader.h"

TABLE(item_data, ItemRow)
TABLE(gift_data, GiftRow)
TABLE(drop_limit_cfg, DropLimitRow)
