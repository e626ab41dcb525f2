/*
 * Defines the accessors of two rune tables, one for holes and one for gemstones.
 */
#include "config/RuneRow.h"

#include "core/utils/TableLoader.h"

TABLE(rune_hole_data, RuneHoleRow)
TABLE(rune_gemstone_data, RuneGemstoneRow)
