/*
 * Defines the accessors for extension packs and their ui folders.
 */
#include "config/ExtRow.h"

#include "core/utils/TableLoader.h"

TABLE(ext_cfg, ExtRow)
TABLE(ui, UiFolderRow)
