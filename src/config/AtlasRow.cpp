/*
 * Defines the table of the monster cards.
 */
#include "config/AtlasRow.h"

#include "core/utils/TableLoader.h"

TABLE(atlas_data, AtlasRow)
