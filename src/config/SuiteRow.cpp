/*
 * Defines the accessors of three set tables, which share the template SuiteRow.
 */
#include "config/SuiteRow.h"

#include "core/utils/TableLoader.h"

TABLE(suite_color_cfg, SuiteColorRow)
TABLE(suite_stone_cfg, SuiteStoneRow)
TABLE(suite_strength_cfg, SuiteStrengthRow)
