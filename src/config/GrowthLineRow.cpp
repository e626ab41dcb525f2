/*
 * Defines the accessors for the growth lines' pills, recommendations, step limits, advertisements
 * and equipment effects.
 */
#include "config/GrowthLineRow.h"

#include "core/utils/TableLoader.h"

TABLE(apti_attr, AptitudeRow)
TABLE(jinjie_tj, RecommendedLinesRow)
TABLE(advanced_step_limit, StepLimitRow)
TABLE(advertisement_mount, LineAdvertisementRow)
TABLE(equip_model, EquipModelRow)
