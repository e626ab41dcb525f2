/*
 * Ties each tower table to the row type that its records fill.
 */
#include "config/TowerRow.h"

#include "core/utils/TableLoader.h"

TABLE(jzhs_ceng_award, TowerLayerRow)
TABLE(jzhs_jifen_award, TowerGradeRow)
