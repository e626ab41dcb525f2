/*
 * Defines the accessors for the festival games' prizes and draw-count boxes.
 */
#include "config/FestivalGameRow.h"

#include "core/utils/TableLoader.h"

TABLE(festival_prize, FestivalPrizeRow)
TABLE(festival_box, FestivalBoxRow)
