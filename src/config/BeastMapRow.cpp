/*
 * Defines the table with the beasts' level on each map.
 */
#include "config/BeastMapRow.h"

#include "core/utils/TableLoader.h"

TABLE(nskh_boss_config, BeastMapRow)
