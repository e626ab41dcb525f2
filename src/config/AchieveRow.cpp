/*
 * Defines the tables of achievements and of their catalogue.
 */
#include "config/AchieveRow.h"

#include "core/utils/TableLoader.h"

TABLE(achievement, AchieveCatalogRow)
TABLE(achievement_con, AchieveRow)
