/*
 * Defines the accessor for the banquets, their prices and places.
 */
#include "config/FeastRow.h"

#include "core/utils/TableLoader.h"

TABLE(feast_config, FeastRow)
