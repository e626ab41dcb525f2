/*
 * Defines the accessor to the places and awards of the capital's boxes.
 */
#include "config/ChestRow.h"

#include "core/utils/TableLoader.h"

TABLE(chest_config, ChestRow)
