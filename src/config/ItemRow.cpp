#include "config/ItemRow.h"

#include "core/utils/TableLoader.h"

TABLE(item_data, ItemRow)
