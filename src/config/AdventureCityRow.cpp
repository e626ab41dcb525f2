/*
 * Defines the table of the secret realm's cities and routes.
 */
#include "config/AdventureCityRow.h"

#include "core/utils/TableLoader.h"

TABLE(adventure_city_config, AdventureCityRow)
