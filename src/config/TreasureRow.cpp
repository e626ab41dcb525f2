/*
 * Ties the table of treasure map prices to its row type.
 */
#include "config/TreasureRow.h"

#include "core/utils/TableLoader.h"

TABLE(treasure_num, TreasurePriceRow)
