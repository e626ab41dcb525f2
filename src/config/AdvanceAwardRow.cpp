/*
 * Defines the table with the awards for steps of growth.
 */
#include "config/AdvanceAwardRow.h"

#include "core/utils/TableLoader.h"

TABLE(advance_award, AdvanceAwardRow)
