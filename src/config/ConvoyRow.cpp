/*
 * Provides the convoy's two places and its experience awards by level.
 */
#include "config/ConvoyRow.h"

#include "core/utils/TableLoader.h"

TABLE(special_fly_point, ConvoyPointRow)
TABLE(convoy_award, ConvoyAwardRow)
