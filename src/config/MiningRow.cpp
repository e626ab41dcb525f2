/*
 * Provides the table of ores in the guild's mine.
 */
#include "config/MiningRow.h"

#include "core/utils/TableLoader.h"

TABLE(mining_config, MiningRow)
