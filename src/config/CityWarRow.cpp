/*
 * Provides the siege's two tables, one for prices and awards, one for the city.
 */
#include "config/CityWarRow.h"

#include "core/utils/TableLoader.h"

TABLE(city_war_config, CityWarRow)
TABLE(city_war_mon_config, CityWarMonRow)
